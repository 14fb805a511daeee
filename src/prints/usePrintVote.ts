import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect } from 'react';

import { useTranslation } from '../i18n/useTranslation';
import { usePersistedValue } from '../platform/persistedStore';
import { requestStoreReview } from '../platform/storeReview';
import { sendCommand } from '../printer/commands/runCommand';
import { natsPrintSuccessVote } from '../printer/model/normalizeNatsPrints';
import type { PrintSuccessVote } from '../printer/model/normalizedStatus';
import type { NatsBroadcastFields } from '../realtime/broadcasts/dataStore';
import { useBroadcastWaitExpired, useNatsHistoryPrint } from '../realtime/broadcasts/useNatsData';
import { storeReaches } from '../realtime/commands/effectWatch';
import { reportRpcFailure } from '../realtime/commands/rpcFailure';
import { usePrinterLink } from '../realtime/commands/usePrinterLink';
import { normalizeSerial } from '../realtime/services/subjects';
import { classifyRestFailure, reportRestFailure } from '../session/restFailure';
import { assertSameSession, getSessionGeneration, SessionChangedError } from '../session/sessionGate';
import { noteVote, submitPrintVote } from '../skyhub/prints';
import { trackEvent } from '../telemetry/analytics';
import { AnalyticsEvent } from '../telemetry/analyticsEvents';
import { natsLog } from '../telemetry/appLog';
import { useToast } from '../ui/toast/toast';
import { PrintVotesStore } from './printVotes';

const REVIEW_DELAY_MS = 600;
/** How long the printer may take to show a vote that it has taken. */
const SHOWN_WITHIN_MS = 10_000;

interface VoteOnRun {
  printRunGuid: string;
  vote: PrintSuccessVote;
}

type ResolveVote = (vote: VoteOnRun) => Promise<void>;

export interface VoteBinding {
  serial: string;
  printRunGuid: string | null;
  /** Who the vote goes to. */
  source: 'nats' | 'skyhub';
  /** What the printer or the service says of the run. */
  serverVote?: PrintSuccessVote | null;
  /** Sends it over the printer's link; without it the service takes the vote. */
  resolveVote?: ResolveVote;
}

interface PrintVoteState {
  vote: PrintSuccessVote | null;
  setVote: (vote: PrintSuccessVote) => void;
  isPending: boolean;
}

/** The user's vote on one run: shown at once, kept on the phone until the other side shows it, taken back when refused. */
export function usePrintVote({
  serial,
  printRunGuid,
  source,
  serverVote = null,
  resolveVote,
}: VoteBinding): PrintVoteState {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const queryClient = useQueryClient();
  const vote = useKnownVote(printRunGuid, serverVote);
  const isForPrinter = source === 'nats' && resolveVote !== undefined;
  const mutationKey = voteKey(printRunGuid);
  const isPending = useIsMutating({ mutationKey }) > 0;

  const { mutate } = useMutation({
    mutationKey,
    networkMode: 'always',
    mutationFn: async ({ previous, ...cast }: VoteOnRun & { previous: PrintSuccessVote | undefined }) => {
      try {
        if (isForPrinter) await resolveVote(cast);
        else await submitPrintVote({ serial, ...cast });
      } catch (error) {
        if (error instanceof SessionChangedError) return;
        takeBack(cast, previous);
        if (classifyRestFailure(error) === 'unauthorised') return;
        if (!resolveVote) reportRestFailure('vote-print', error, 'toast');
        showToast({ variant: 'error', message: t('printerView.voteFailed') });
        return;
      }
      void noteVote(queryClient, cast).then(() => {
        if (!isForPrinter) takeBack(cast, undefined);
      });
    },
  });

  const setVote = useCallback(
    (next: PrintSuccessVote) => {
      if (!printRunGuid) return;
      const previous = PrintVotesStore.getState().value[printRunGuid];
      keepVote(printRunGuid, next);
      trackEvent(AnalyticsEvent.PrintVote, {
        vote: next,
        previous_vote: vote,
        source,
        serial,
        print_run_guid: printRunGuid,
      });
      if (next === 'SUCCESS' && vote !== 'SUCCESS') setTimeout(() => void requestStoreReview(), REVIEW_DELAY_MS);
      if (serial || isForPrinter) mutate({ printRunGuid, vote: next, previous });
    },
    [printRunGuid, vote, source, serial, isForPrinter, mutate],
  );
  return { vote, setVote, isPending };
}

/** A vote that is under way belongs to its run, wherever and however often the run is shown. */
const voteKey = (printRunGuid: string | null) => ['vote-print', printRunGuid];

/** What is said of a run: the user's own vote until the other side shows it, from then on also one given elsewhere. */
export function useKnownVote(
  printRunGuid: string | null | undefined,
  serverVote: PrintSuccessVote | null,
): PrintSuccessVote | null {
  const queryClient = useQueryClient();
  const ownVote = usePersistedValue(PrintVotesStore, (votes) => votes[printRunGuid ?? '']) ?? null;
  useEffect(() => {
    if (!printRunGuid || !ownVote || ownVote !== serverVote) return;
    if (!queryClient.isMutating({ mutationKey: voteKey(printRunGuid) })) keepVote(printRunGuid, undefined);
  }, [printRunGuid, ownVote, serverVote, queryClient]);
  return ownVote ?? serverVote;
}

function keepVote(printRunGuid: string, vote: PrintSuccessVote | undefined): void {
  void PrintVotesStore.update((votes) => {
    if (votes[printRunGuid] === vote) return votes;
    const { [printRunGuid]: _previous, ...others } = votes;
    return vote ? { ...others, [printRunGuid]: vote } : others;
  });
}

/** A later vote of the user stays. */
function takeBack({ printRunGuid, vote }: VoteOnRun, previous: PrintSuccessVote | undefined): void {
  if (PrintVotesStore.getState().value[printRunGuid] === vote) keepVote(printRunGuid, previous);
}

/** Gives a way to vote over the link of the printer in view; undefined where it is another printer's print. */
export function useResolvePrintVote(serial: string, jobGuid: string | null | undefined): ResolveVote | undefined {
  const link = usePrinterLink();
  const isOwn = link !== null && serial !== '' && link.natsSerial === normalizeSerial(serial);
  const resolve = useCallback<ResolveVote>(
    async ({ printRunGuid, vote }) => {
      if (!link || !jobGuid) throw new Error('No printer to vote on');
      const { natsSerial, dataStore } = link;
      const variable = { jobGuid, printGuid: printRunGuid, success: vote === 'SUCCESS' };
      const session = getSessionGeneration();
      // a vote is not withdrawn when the screen closes
      const { signal } = new AbortController();
      try {
        await sendCommand('resolve-vote', link, variable, { signal });
      } catch (error) {
        // it must not become a vote of the next user
        assertSameSession(session);
        natsLog.warn('resolvePrintVote failed — POSTing to skyhub', error);
        await submitPrintVote({ serial, printRunGuid, vote }).then(
          () => reportRpcFailure('resolve-vote', error, natsSerial, 'ok'),
          (restError: unknown) => {
            natsLog.warn('skyhub vote POST failed too', restError);
            const cause = classifyRestFailure(restError);
            if (cause === 'cancelled' || cause === 'unauthorised') throw restError;
            reportRpcFailure('resolve-vote', error, natsSerial, cause);
            throw error;
          },
        );
      }
      const isShown = ({ printHistory }: NatsBroadcastFields) =>
        natsPrintSuccessVote(printHistory?.find(({ guid }) => guid === printRunGuid)) === vote;
      void storeReaches(dataStore, isShown, SHOWN_WITHIN_MS, signal).then((isTold) => {
        if (isTold) takeBack({ printRunGuid, vote }, undefined);
      });
    },
    [link, jobGuid, serial],
  );
  return isOwn && jobGuid ? resolve : undefined;
}

/** The same for a run of which only the guid is known. Null while the printer's history is awaited. */
export function useResolvePrintVoteForRun(serial: string, printRunGuid: string): ResolveVote | null | undefined {
  const link = usePrinterLink();
  const print = useNatsHistoryPrint(printRunGuid);
  const resolveVote = useResolvePrintVote(serial, print?.jobGuid);
  const isOwn = link !== null && link.natsSerial === normalizeSerial(serial);
  const isHistoryComing = isOwn && link.isConnected && !link.hasConnectionError && !link.hasDegradedFunctionality;
  const isAwaited = isHistoryComing && print === undefined;
  const hasWaitedLong = useBroadcastWaitExpired(isAwaited, printRunGuid);
  return isAwaited && !hasWaitedLong ? null : resolveVote;
}

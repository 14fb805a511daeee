/*
 * Shows one event as a print card and, for a print that ended well, lets the user vote on it. The
 * type of the event picks the colour, and the colour in turn decides whether there can be a vote.
 * The known vote is handed to the card, while RunVoting casts a new one. The item is memoised, so
 * the list must pass it the same event and callback as long as nothing has changed.
 */
import { memo, useMemo } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { eventTime, eventTypeTitle } from '../../notifications/eventTexts';
import { useAge } from '../../platform/clock';
import { natsPrintSuccessVote } from '../../printer/model/normalizeNatsPrints';
import type { PrintSuccessVote } from '../../printer/model/normalizedStatus';
import { skyhubSuccessVote } from '../../printer/model/normalizeSkyhub';
import { PrintCard } from '../../prints/PrintCard';
import { PrintVoteCard } from '../../prints/PrintVoteCard';
import { useKnownVote, usePrintVote, useResolvePrintVoteForRun } from '../../prints/usePrintVote';
import { useNatsHistoryPrint } from '../../realtime/broadcasts/useNatsData';
import { isUnread, type SkyhubEvent } from '../../skyhub/events';
import { useThemeColors } from '../../ui/theme/themeStore';

/**
 * A type that is not listed gets a dot in the secondary text colour and a weaker status text.
 * "positive" does more than colour: it also opens the vote.
 */
const EVENT_COLORS: Readonly<Record<string, 'danger' | 'positive' | 'warning' | undefined>> = {
  PRINT_ABORTED: 'danger',
  PRINT_ERROR: 'danger',
  PRINT_PAUSED: 'danger',
  PRINT_NOTIFICATION: 'danger',
  TAVO_HIVE_HARVEST_FAILED: 'danger',
  TAVO_HIVE_HARVEST_ABORTED: 'danger',
  PRINT_FINISHED: 'positive',
  TAVO_HIVE_HARVEST_FINISHED: 'positive',
  // the printer waits for an answer
  PRINT_RESOLUTION_REQUEST: 'warning',
  RESIN_LOW: 'warning',
};

interface NotificationItemProps {
  event: SkyhubEvent;
  /** Empty for what no printer has to do with. */
  printerName: string;
  onOpenPrint: (event: SkyhubEvent, printRunGuid: string) => void;
}

/** What happened to a print or a printer, as a card. */
export const NotificationItem = memo(function NotificationItem(props: NotificationItemProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const { event, printerName, onOpenPrint } = props;
  // The service may leave these out. An empty type finds no colour, and an empty printer counts as
  // none.
  const { id, type = '', printer = '', print_run: run } = event;
  const guid = run?.guid;
  // An event without a print has nothing to vote on, even if its type is positive.
  const isVotable = guid !== undefined && EVENT_COLORS[type] === 'positive';
  // Hooks cannot be skipped, so an event without a print asks with an empty guid. The vote in the
  // printer's own history goes before the one the service sent with the event.
  const serverVote = natsPrintSuccessVote(useNatsHistoryPrint(guid ?? '')) ?? skyhubSuccessVote(run);
  const vote = useKnownVote(guid, serverVote);
  const title = eventTypeTitle(event, t);
  const createdAt = Date.parse(event.created_at ?? '');
  // An event without a readable date shows no age, as Date.parse then gives NaN. The element is
  // kept while the date is the same, so the card sees no new prop when minutes pass.
  const age = useMemo(() => !Number.isNaN(createdAt) && <EventAge createdAt={createdAt} />, [createdAt]);
  // Such a card is named after its print, or after its printer if the print has no name or an
  // empty one. Any other event has its title as the name and no dot.
  const isOfPrinter = run !== undefined || printer !== '';
  return (
    <PrintCard
      name={isOfPrinter ? run?.name || printerName || t('notifications.unknownPrint') : title}
      statusDotColor={isOfPrinter ? colors[EVENT_COLORS[type] ?? 'textSecondary'] : undefined}
      statusText={title}
      isStatusStrong={type in EVENT_COLORS}
      timeBadge={age}
      unread={isUnread(event)}
      thumbnailUri={run?.print_thumbnail?.thumbnail ?? run?.post_print_photo_url}
      materialName={run?.material_name}
      volumeMl={run?.volume_ml}
      collapsedNameLines={3}
      onJobDetails={guid ? () => onOpenPrint(event, guid) : undefined}
      vote={isVotable ? vote : undefined}
      voting={isVotable && <RunVoting serial={printer} guid={guid} serverVote={serverVote} />}
      groupId={String(id)}
      testID="notification-card"
    />
  );
});

/** Ages without the card around it being drawn again. */
function EventAge({ createdAt }: { createdAt: number }) {
  const { t } = useTranslation();
  // The hook sits in this small component, so a new minute draws only this text.
  return eventTime(createdAt, useAge(createdAt), t);
}

interface RunVotingProps {
  serial: string;
  guid: string;
  serverVote: PrintSuccessVote | null;
}

/** The user says whether the finished print has succeeded, over the printer's link where there is one. */
function RunVoting({ serial, guid, serverVote }: RunVotingProps) {
  // Three answers are told apart: a function sends the vote over NATS, undefined leaves it to the
  // service, and null keeps the buttons disabled for now.
  const resolveVote = useResolvePrintVoteForRun(serial, guid);
  const { vote, setVote, isPending } = usePrintVote({
    serial,
    printRunGuid: guid,
    source: resolveVote ? 'nats' : 'skyhub',
    serverVote,
    resolveVote: resolveVote ?? undefined,
  });
  return <PrintVoteCard vote={vote} onVote={setVote} disabled={isPending || resolveVote === null} />;
}

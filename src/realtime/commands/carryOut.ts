import { AbortedError } from '../../lib/aborted';
import { followSignal, unlessAborted } from '../../lib/followSignal';
import { hasPassed } from '../../lib/hasPassed';
import { retry } from '../../lib/retry';
import { sleep } from '../../lib/sleep';
import type { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { natsLog } from '../../telemetry/appLog';
import type { NatsBroadcastFields, NatsDataStore } from '../broadcasts/dataStore';
import { isNoRespondersError, isRetriableRpcError, isTimeoutError, isUndeliveredError } from '../broker/brokerErrors';
import { storeReaches, watchForEffect } from './effectWatch';
import type { AskPrinter, PrinterRequest } from '../services/sendRequest';
import {
  isStateRefusal,
  NoAnswerError,
  PrinterAwayError,
  refusalOf,
  replyErrorName,
  type RpcFailureError,
} from './rpcFailure';

export interface CommandRequest extends PrinterRequest {
  /** Asked when the printer refuses this one, or has nobody who listens to it. */
  readonly otherwise?: PrinterRequest;
}

export interface CommandRules {
  /** Whether it may be sent again when the reply got lost. Done twice, a start would print twice. */
  isRepeatable: boolean;
  /** It adds one more of something. When it is refused, one more that is there is somebody else's doing. */
  isAddition?: boolean;
  /** Refusals that say that there is nothing left to do. */
  alreadySo?: readonly (keyof typeof ReplyError)[];
  /** For a printer that takes longer than usual to reply. */
  replyMs?: number;
}

export interface Command extends CommandRules {
  request: CommandRequest;
  /**
   * Whether the printer's broadcasts show that it has done it. `told` is null wherever the printer has said nothing new
   * since the command was given, `before` is what was known then.
   */
  hasEffect: (told: NatsBroadcastFields, before: NatsBroadcastFields) => boolean;
}

interface CommandedPrinter {
  askPrinter: AskPrinter;
  dataStore: NatsDataStore;
  /** Asks it for a sign of life. */
  isAway: () => Promise<boolean>;
}

interface CommandLimits {
  replyMs: number;
  /** How long the broadcasts may take to show what became of a request without a reply. */
  decisionMs: number;
  /** How long they may take after a refusal, when nothing stands between them and the app. */
  refusalMs: number;
  /** How long a repeated request waits for what the printer says over a new link. */
  catchUpMs: number;
  retry: { delayFactorMs: number; maxDelayMs: number; maxAttempts: number };
}

export const COMMAND_LIMITS: CommandLimits = {
  replyMs: 3000,
  decisionMs: 10_000,
  refusalMs: 500,
  catchUpMs: 2000,
  retry: { delayFactorMs: 150, maxDelayMs: 2000, maxAttempts: 3 },
};

export interface CarryOutOptions {
  signal: AbortSignal;
  /** Throws when the command is too old to be what the user wants. */
  beforeSend?: () => void;
  limits?: CommandLimits;
}

/** "alreadySo": the printer refused, because it was as the command wants it. */
export type Done = 'done' | 'alreadySo';

/**
 * Gives a command to a printer and finds out what became of it. Fails with the printer's refusal, with the reason why
 * nothing could be sent, or with a NoAnswerError: then the printer may have done it, and has not shown it.
 *
 * A reply can get lost on its way. Once a request may have arrived, the printer's broadcasts decide.
 */
export async function carryOut(
  { askPrinter, dataStore, isAway }: CommandedPrinter,
  command: Command,
  { signal, beforeSend, limits = COMMAND_LIMITS }: CarryOutOptions,
): Promise<Done> {
  const { request, isRepeatable, isAddition = false, hasEffect } = command;
  const attempts = followSignal(signal);
  const effect = watchForEffect(dataStore, hasEffect, () => {
    // Another request would do no harm at best, and at worst undo what somebody has commanded since.
    if (!isAddition) attempts.abort();
  });
  const seenWithin = (ms: number) => storeReaches(dataStore, effect.isSeen, ms, signal);
  const caughtUpWithin = (ms: number) =>
    storeReaches(dataStore, ({ isCaughtUp }) => isCaughtUp || effect.isSeen(), ms, signal);
  let lost: { error: unknown; sentAt: number } | null = null;

  async function attempt(request: PrinterRequest) {
    let sentAt: number | null = null;
    const options = {
      replyMs: command.replyMs ?? limits.replyMs,
      signal: attempts.signal,
      async beforeSend() {
        if (lost || isAddition) await caughtUpWithin(limits.catchUpMs);
        // what was heard together with the reply to the last command enters the store a moment later
        if (isAddition) await sleep(0);
        if (attempts.signal.aborted) throw new AbortedError();
        beforeSend?.();
        if (isAddition) effect.restart();
        sentAt = Date.now();
      },
    };
    try {
      return await unlessAborted(askPrinter(request, options), attempts.signal);
    } catch (error) {
      if (sentAt !== null && !isUndeliveredError(error)) lost ??= { error, sentAt };
      // The cloud notices late that a printer has lost its power, and until then passes requests on to nobody.
      if (isTimeoutError(error)) void isAway();
      throw error;
    }
  }

  const exchange = (request: PrinterRequest) =>
    retry(() => attempt(request), {
      ...limits.retry,
      signal: attempts.signal,
      retryIf: (error) =>
        isRetriableRpcError(error) && (!lost || (isRepeatable && !hasPassed(limits.decisionMs, lost.sentAt))),
    });

  /** Gives the printer's refusal, or null when it took the command. */
  async function give(): Promise<RpcFailureError | null> {
    const { otherwise } = request;
    if (!otherwise) return refusalOf(await exchange(request));
    const refusal = await exchange(request).then(refusalOf, (error: unknown) => {
      if (signal.aborted || !isUndeliveredError(error)) throw error;
      return error;
    });
    if (refusal === null) return null;
    natsLog.warn(`${wordOf(request)} failed — falling back to ${wordOf(otherwise)}`, refusal);
    return refusalOf(await exchange(otherwise));
  }

  try {
    const refusal = await give().catch(async (error: unknown) => {
      if (effect.isSeen()) return null;
      if (signal.aborted) throw error;
      if (!lost) throw isNoRespondersError(error) && (await isAway()) ? new PrinterAwayError(error) : error;
      // No attempts last that long: the phone slept, and has heard nothing in that time.
      const hasSlept = hasPassed(3 * limits.decisionMs, lost.sentAt);
      const leftMs = lost.sentAt + limits.decisionMs - Date.now();
      const restMs = hasSlept ? limits.decisionMs : Math.max(limits.refusalMs, leftMs);
      if (await seenWithin(restMs)) return null;
      throw new NoAnswerError(lost.error);
    });
    if (!refusal) return 'done';

    if (command.alreadySo?.some((name) => name === replyErrorName(refusal.replyError))) return 'alreadySo';
    if (!isAddition && (isStateRefusal(refusal) || lost)) {
      // Somebody else was quicker, or an attempt whose reply got lost: then the broadcasts show it at any moment.
      await caughtUpWithin(limits.decisionMs);
      if (await seenWithin(limits.refusalMs)) return 'alreadySo';
      const now = dataStore.getState();
      if (isRepeatable && hasEffect(now, now)) return 'alreadySo';
    }
    throw refusal;
  } finally {
    effect.stop();
    attempts.release();
  }
}

/** "startPrint" for "requestStartPrint". */
function wordOf({ name }: PrinterRequest): string {
  const word = name.replace(/^request/, '');
  return word.charAt(0).toLowerCase() + word.slice(1);
}

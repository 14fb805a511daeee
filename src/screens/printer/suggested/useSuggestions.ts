import { useRef, useState } from 'react';
import type { View } from 'react-native';
import { type SharedValue, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useStartJob } from '../../../printer/commands/commandHooks';
import { useFailureToast } from '../../../printer/commands/useFailureToast';
import type { NormalizedSuggestedPrint } from '../../../printer/model/normalizedStatus';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import type { PrinterModel } from '../../../printer/model/printerModel';
import { useSuggestedPrints } from '../../../prints/suggestedPrints';
import { PAGE_GAP } from '../measures';
import { type Box, START_MORPH_SPRING } from './startMorph';

type Prints = readonly NormalizedSuggestedPrint[];

/** The job whose start was pressed. The list that it came from stands still until the job has arrived in the printer. */
interface Candidate {
  print: NormalizedSuggestedPrint;
  prints: Prints;
}

interface SuggestedStart extends Candidate {
  /** Where the pressed card stood and where it goes, once the printer has taken the job. */
  way?: Way;
  /** Its picture has taken the place of the card. */
  isMoving?: boolean;
}

interface Way {
  from: Box;
  to: Box;
  /** Where the page goes on below the suggestions. */
  belowTop: number;
}

/** What the page below the cards does while one of them grows. */
export interface PageMotion {
  isMoving: boolean;
  progress: SharedValue<number>;
  shift: SharedValue<number>;
}

/** What the hero shows of a suggestion. */
export interface HeroSuggestion {
  print: NormalizedSuggestedPrint;
  /** From which side it came: 1 for a later one, -1 for an earlier one. */
  direction: -1 | 0 | 1;
  isMoving: boolean;
  /** The printer is ready for it, or has just been told to print it. */
  canStart: boolean;
}

/** The jobs that an idle printer could do next, and the way of one of them into the printer. */
export function useSuggestions() {
  const model = usePrinterModel();
  const { tellFailure, forgetFailure } = useFailureToast();
  const command = useStartJob('suggested');
  const [start, setStart] = useState<SuggestedStart | null>(null);
  /** Set while the user is asked whether he means it. */
  const [candidate, setCandidate] = useState<Candidate | null>(null);
  const [shown, setShown] = useState<{ jobGuid: string | null; direction: -1 | 0 | 1 }>({
    jobGuid: null,
    direction: 0,
  });

  const isIdle = isIdleForSuggestions(model);
  const offered = useSuggestedPrints(isIdle && start === null);
  const prints = (start ?? candidate)?.prints ?? offered.prints;
  const index = Math.max(
    0,
    prints.findIndex(({ jobGuid }) => jobGuid === shown.jobGuid),
  );
  const isShown = start !== null || (isIdle && prints.length > 0);
  // The printer has got something else to do, and the question went with its card.
  if (candidate && !isShown) setCandidate(null);

  const body = useRef<View>(null);
  const activeCard = useRef<View>(null);
  const section = useRef<View>(null);
  const below = useRef<View>(null);
  const progress = useSharedValue(0);
  const shift = useSharedValue(0);

  const canStart = model.readiness === 'ready';
  const heroPrint = start?.print ?? prints[index];
  const isMoving = start?.isMoving === true;

  function land() {
    setStart(null);
    setShown({ jobGuid: null, direction: 0 });
    progress.set(0);
    shift.set(0);
  }

  async function confirm() {
    setCandidate(null);
    if (!candidate) return;
    if (!canStart) {
      tellFailure((t) => t('printerView.startJobFailed'), 'refused', 'toStart');
      return;
    }
    forgetFailure();
    setStart(candidate);
    const fail = (error: unknown) => tellFailure((t) => t('printerView.startJobFailed'), error, 'toStart');
    try {
      // the printer can also take the job and never begin
      const done = await command.mutateAsync({ jobGuid: candidate.print.jobGuid }, () => fail(null));
      const [from, to, under] = await boxesWithin(body.current, [activeCard.current, section.current, below.current]);
      const canBeSeen = done && from && to && from.width > 0 && from.height > 0;
      if (canBeSeen) setStart({ ...candidate, way: { from, to, belowTop: under?.y ?? 0 } });
      else land();
    } catch (error) {
      setStart(null);
      fail(error);
    }
  }

  /** The place of the started print is known: everything moves there together. */
  function move(targetHeight: number) {
    if (!start?.way) return;
    const { to, belowTop } = start.way;
    setStart({ ...start, isMoving: true });
    shift.set(to.y + targetHeight + PAGE_GAP - belowTop);
    progress.set(
      withSpring(1, START_MORPH_SPRING, (isDone) => {
        'worklet';
        if (isDone) scheduleOnRN(land);
      }),
    );
  }

  return {
    isShown,
    /** Neither a print nor anything to suggest. */
    isNothingToDo: isIdle && start === null && offered.ready && prints.length === 0,
    isReady: !isIdle || offered.ready,
    start,
    prints,
    index,
    canStart,
    candidate,
    confirm: () => void confirm(),
    ask(card: number) {
      const print = prints[card];
      if (print) setCandidate({ print, prints });
    },
    forget: () => setCandidate(null),
    show: (card: number) =>
      setShown({ jobGuid: prints[card]?.jobGuid ?? null, direction: card > index ? 1 : card < index ? -1 : 0 }),
    hero:
      isShown && heroPrint
        ? ({
            print: heroPrint,
            direction: shown.direction,
            isMoving,
            canStart: canStart || start !== null,
          } satisfies HeroSuggestion)
        : null,
    motion: { isMoving, progress, shift } satisfies PageMotion,
    move,
    refs: { body, activeCard, section, below },
  };
}

export type SuggestionsOfPage = ReturnType<typeof useSuggestions>;

/** The printer could print, and has neither a print nor a queue. */
function isIdleForSuggestions({ activePrint, lastPrint, nextPrint, readiness, status, queueState }: PrinterModel) {
  const hasPrint = activePrint !== null || lastPrint !== null || nextPrint !== null;
  return readiness !== null && status.online && status.state !== 'finished' && !hasPrint && queueState === 'empty';
}

/** Where the views are in their frame; none where they cannot be measured. */
async function boxesWithin(frame: View | null, views: (View | null)[]): Promise<Box[]> {
  if (!frame || views.includes(null)) return [];
  const [outer, ...boxes] = await Promise.all([frame, ...(views as View[])].map(boxInWindow));
  return boxes.map((box) => ({ ...box, x: box.x - outer!.x, y: box.y - outer!.y }));
}

const boxInWindow = (view: View) =>
  new Promise<Box>((resolve) => {
    view.measureInWindow((x, y, width, height) => resolve({ x, y, width, height }));
  });

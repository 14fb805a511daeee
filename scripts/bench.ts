/*
 * Runs the chosen performance measures from the command line and reports through the exit code
 * whether their figures were met. A table ties each measure to the builds it needs; the builds of
 * all chosen measures are made first, and only then do the measures run in turn. Their figures are
 * gathered and shown together at the end.
 */
import { measureAppStart } from '../bench/appStart';
import { measureBrokerLink } from '../bench/brokerLink';
import { BUILDS, makeFolders } from '../bench/builds';
import { isMissed, showFigures, type Figure } from '../bench/figures';
import { measureLiveCamera } from '../bench/liveCamera';
import { measureLongList } from '../bench/longList';
import { measureNotifications } from '../bench/notifications';
import { measurePrintDetails } from '../bench/printDetails';
import { measurePrintLists } from '../bench/printLists';
import { measurePrinterScreen } from '../bench/printerScreen';
import { measurePrintersDrawer } from '../bench/printersDrawer';
import { measureProcessing } from '../bench/processing';
import { measureSwipe } from '../bench/swipe';
import { runSteps, type Step } from './steps';

interface Measure {
  name: string;
  builds: Step[];
  /**
   * Taken off its object before it is called, so it must not rely on this.
   */
  run(): Promise<Figure[]>;
}

const MEASURES: Measure[] = [
  { name: 'processing', builds: [BUILDS.page], run: measureProcessing },
  { name: 'broker link', builds: [BUILDS.page], run: measureBrokerLink },
  { name: 'app start', builds: [BUILDS.app, BUILDS.withoutTelemetry, BUILDS.emptyApp], run: measureAppStart },
  { name: 'long list', builds: [BUILDS.app], run: measureLongList },
  { name: 'print lists', builds: [BUILDS.app], run: measurePrintLists },
  { name: 'notifications', builds: [BUILDS.app], run: measureNotifications },
  { name: 'swipe', builds: [BUILDS.app], run: measureSwipe },
  { name: 'print details', builds: [BUILDS.app], run: measurePrintDetails },
  { name: 'printers drawer', builds: [BUILDS.app], run: measurePrintersDrawer },
  { name: 'live camera', builds: [BUILDS.app], run: measureLiveCamera },
  { name: 'printer screen', builds: [BUILDS.app], run: measurePrinterScreen },
];

/** npm run bench [words]: all measures, or those whose name holds one of the words, one after the other. */
export async function main(words: string[]) {
  // The match minds capitals and takes parts of words: "print" picks print lists, print details,
  // printers drawer and printer screen.
  const wanted = MEASURES.filter(({ name }) => words.length === 0 || words.some((word) => name.includes(word)));
  if (wanted.length === 0) throw new Error(`Known measures: ${MEASURES.map(({ name }) => name).join(', ')}`);
  makeFolders();
  // The set compares by identity, so measures that name the same entry of BUILDS share one build:
  // "long list" and "swipe" together build the app once.
  const builds = await runSteps([...new Set(wanted.flatMap((measure) => measure.builds))]);
  // Without its builds no measure runs, not even one whose own build succeeded.
  if (builds.some(({ succeeded }) => !succeeded)) {
    process.exitCode = 1;
    return;
  }
  const figures: Figure[] = [];
  for (const { name, run } of wanted) {
    console.log(`Measuring: ${name} …`);
    figures.push(...(await run()));
  }
  showFigures(figures);
  process.exitCode = figures.some(isMissed) ? 1 : 0;
}

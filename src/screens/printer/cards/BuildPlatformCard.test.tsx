/*
 * Tests the card that tells the printer whether its build platform is clean. `cardIn` builds a
 * real printer model from a scene, puts it in the context and lets the mocked `usePrinterLink`
 * return a fake link. That link records each command in `printer.asked`, where a test can read its
 * fields and then accept or refuse it. Without a camera one tap sends the answer; with one, a
 * question comes first.
 */
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { makePhysicalStatus, makePrinter, makeRestPrinter, makeStatus } from '../../../printer/model/makers';
import { createPrinterModelBuilder, type PrinterModelInput } from '../../../printer/model/printerModel';
import { PrinterModelContext } from '../../../printer/model/PrinterModelProvider';
import { BuildPlatformState } from '../../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { Feature } from '../../../protocol/velmarin/devlane/shared/v1/feature_pb';
import { createNatsDataStore } from '../../../realtime/broadcasts/dataStore';
import { createFakeLink } from '../../../realtime/commands/fakeLink';
import { usePrinterLink } from '../../../realtime/commands/usePrinterLink';
import { renderInApp } from '../../../ui/testing';
import { BuildPlatformCard } from './BuildPlatformCard';

jest.mock('../../../realtime/commands/usePrinterLink');

const CARD = 'confirm-build-platform';

/**
 * Shared by the helpers and tests: `cardIn` may replace it, and `asked` reads whichever link is
 * current.
 */
let printer: ReturnType<typeof createFakeLink>;

interface Scene extends Partial<PrinterModelInput> {
  platform?: BuildPlatformState;
  hasCamera?: boolean;
  /** The printer is idle and waits for the next print. */
  isIdle?: boolean;
}

function cardIn({ serial = 'one', platform, hasCamera = false, isIdle = true, ...input }: Scene = {}) {
  // The same serial keeps its link and the commands recorded on it; another serial gets a new link
  // with an empty record.
  if (printer?.link.natsSerial !== serial) printer = createFakeLink(serial);
  jest.mocked(usePrinterLink).mockReturnValue(printer.link);
  // `input` is spread last, so a scene replaces whole entries: `link: { isConnected: false }`
  // overrides the connected default and leaves the rest. The defaults describe a connected, idle
  // printer with a clean platform and no camera.
  const { model } = createPrinterModelBuilder()({
    serial,
    printer: makePrinter({ serial }),
    data: {
      ...createNatsDataStore().getState(),
      status: isIdle ? makeStatus() : makeStatus({ state: { case: 'stateLeveling', value: {} } }),
      physicalStatus: makePhysicalStatus({ buildPlatform: platform ?? BuildPlatformState.CLEAN }),
      supportedFeatures: hasCamera ? [Feature.TAKE_PHOTO] : [],
    },
    link: { isConnected: true },
    transition: null,
    ...input,
  });
  return (
    <PrinterModelContext.Provider value={model}>
      <BuildPlatformCard />
    </PrinterModelContext.Provider>
  );
}

const asked = () => printer.asked.map(({ fields }) => fields);
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  // A new link for each test, so that no commands carry over from the one before.
  printer = createFakeLink();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});

it.each([
  ['clean', BuildPlatformState.CLEAN, false],
  ['dirty', BuildPlatformState.DIRTY, true],
])(
  'tells a printer without a camera at one tap that its %s platform is the opposite',
  async (_name, platform, isClean) => {
    await renderInApp(cardIn({ platform }));

    await press(CARD);
    // The first command is still unanswered here, so the second tap must not send another.
    await press(CARD);

    // The answer is the opposite of the present state: a `CLEAN` platform sends `false`, a `DIRTY`
    // one `true`.
    expect(asked()).toEqual([{ isBuildPlatformClean: isClean }]);
    await act(async () => printer.asked[0]!.refuse('BAD_PARAMETERS'));
    expect(screen.getByText('Failed to confirm build platform')).toBeOnTheScreen();
  },
);

// Each scene departs from the defaults in one respect, which alone must be enough to remove the
// card.
it.each<[string, Scene]>([
  ['is not connected', { link: { isConnected: false } }],
  ['is at work', { isIdle: false }],
  ['is known by its REST record alone', { printer: makeRestPrinter({ status: 'IDLE' }, { serial: 'one' }) }],
  ['misses its platform', { platform: BuildPlatformState.MISSING }],
])('offers no answer while the printer %s', async (_name, scene) => {
  await renderInApp(cardIn(scene));
  expect(screen.queryByTestId(CARD)).toBeNull();
});

it('asks beside a photo, and never passes the answer to another printer', async () => {
  const { rerender } = await renderInApp(cardIn({ hasCamera: true }));
  await press(CARD);
  // With a camera the tap only opens the question; nothing has been sent yet.
  expect(asked()).toEqual([]);
  expect(screen.getByText('Is the build platform clean?')).toBeOnTheScreen();

  // The same component stays mounted and gets another printer's model, so a question kept in its
  // state would still be open unless it is tied to the printer.
  await rerender(cardIn({ serial: 'two', hasCamera: true }));

  expect(screen.queryByText('Is the build platform clean?')).toBeNull();
});

it('sends one answer to the question, and is busy with it also after the user has closed the question', async () => {
  await renderInApp(cardIn({ hasCamera: true }));
  await press(CARD);
  await press('platform-check-clean');
  await press('platform-check-clean');
  expect(asked()).toEqual([{ isBuildPlatformClean: true }]);

  // Closing the question does not withdraw the command: the card stays busy and disabled until the
  // printer has taken the answer.
  await fireEvent.press(screen.getByTestId('popup-backdrop', { includeHiddenElements: true }));
  expect(screen.getByTestId(CARD).props.accessibilityState).toMatchObject({ disabled: true, busy: true });
  await act(async () => printer.asked[0]!.take());
  expect(screen.getByTestId(CARD).props.accessibilityState).toMatchObject({ disabled: false });
});

import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { makePhysicalStatus, makePrinter, makeRestPrinter, makeStatus } from '../../../printer/model/makers';
import { createPrinterModelBuilder, type PrinterModelInput } from '../../../printer/model/printerModel';
import { PrinterModelContext } from '../../../printer/model/PrinterModelProvider';
import { BuildPlatformState } from '../../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { Feature } from '../../../protocol/velmarin/devlane/shared/v1/feature_pb';
import { createNatsDataStore } from '../../../realtime/broadcasts/dataStore';
import { usePrinterNatsContext, type PrinterNatsContextValue } from '../../../realtime/commands/usePrinterNatsContext';
import { renderInApp } from '../../../ui/testing';
import { BuildPlatformCard } from './BuildPlatformCard';

jest.mock('../../../realtime/commands/usePrinterNatsContext');

const CARD = 'confirm-build-platform';

interface Answer {
  serial: string;
  isClean: boolean;
  settle: (error?: Error) => void;
}
let answers: Answer[];

function linkTo(serial: string): PrinterNatsContextValue {
  const confirmBuildPlatform = (isClean: boolean) =>
    new Promise((resolve, reject) => {
      answers.push({ serial, isClean, settle: (error) => (error ? reject(error) : resolve({ reply: {} })) });
    });
  const takePhoto = () => new Promise(() => {});
  return { natsSerial: serial, confirmBuildPlatform, takePhoto } as unknown as PrinterNatsContextValue;
}

interface Scene extends Partial<PrinterModelInput> {
  platform?: BuildPlatformState;
  hasCamera?: boolean;
  /** The printer is idle and waits for the next print. */
  isIdle?: boolean;
}

function cardIn({ serial = 'one', platform, hasCamera = false, isIdle = true, ...input }: Scene = {}) {
  jest.mocked(usePrinterNatsContext).mockReturnValue(linkTo(serial));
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

const settle = (answer: Answer, error?: Error) => act(async () => answer.settle(error));
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  answers = [];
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
    await press(CARD);

    expect(answers).toMatchObject([{ serial: 'one', isClean }]);
    await settle(answers[0]!, new Error('refused'));
    expect(screen.getByText('Failed to confirm build platform')).toBeOnTheScreen();
  },
);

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
  expect(answers).toEqual([]);
  expect(screen.getByText('Is the build platform clean?')).toBeOnTheScreen();

  await rerender(cardIn({ serial: 'two', hasCamera: true }));

  expect(screen.queryByText('Is the build platform clean?')).toBeNull();
});

it('sends one answer to the question, and is busy with it also after the user has closed the question', async () => {
  await renderInApp(cardIn({ hasCamera: true }));
  await press(CARD);
  await press('platform-check-clean');
  await press('platform-check-clean');
  expect(answers).toMatchObject([{ isClean: true }]);

  await fireEvent.press(screen.getByTestId('popup-backdrop', { includeHiddenElements: true }));
  expect(screen.getByTestId(CARD).props.accessibilityState).toMatchObject({ disabled: true, busy: true });
  await settle(answers[0]!);
  expect(screen.getByTestId(CARD).props.accessibilityState).toMatchObject({ disabled: false });
});

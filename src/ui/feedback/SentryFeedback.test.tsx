import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';

import { Sentry } from '../../telemetry/crashReporting';
import { uncoverScreens } from '../popup/screenCovers';
import { renderInApp } from '../testing';
import { SentryFeedback, useSentryFeedback } from './SentryFeedback';

function OpenButton() {
  return <Text onPress={useSentryFeedback()}>open</Text>;
}

const open = () => fireEvent.press(screen.getByText('open', { includeHiddenElements: true }));
const write = (text: string) => fireEvent.changeText(screen.getByTestId('feedback-text'), text);
const press = (button: 'send' | 'cancel') => fireEvent.press(screen.getByTestId(`feedback-${button}`));

describe('feedback', () => {
  let answer: (isSent: boolean) => void;
  const capture = jest.spyOn(Sentry, 'captureFeedback');

  beforeEach(async () => {
    capture.mockReset().mockImplementation(() => new Promise((resolve) => (answer = resolve)));
    await renderInApp(
      <SentryFeedback>
        <OpenButton />
      </SentryFeedback>,
    );
    await open();
  });

  it('sends the words without the blanks around them, and closes', async () => {
    await write(' \n ');
    expect(screen.getByTestId('feedback-send')).toBeDisabled();
    await write('  The cover  does not close.\n');
    await press('send');
    expect(capture).toHaveBeenCalledWith({ message: 'The cover  does not close.' });
    await act(async () => answer(true));
    expect(screen.queryByTestId('feedback-sheet')).toBeNull();
  });

  it('keeps a report that could not be sent, and says so', async () => {
    await write('It hangs.');
    await press('send');
    await press('cancel');
    await act(async () => answer(false));
    expect(screen.getByTestId('feedback-failure')).toBeOnTheScreen();
    expect(screen.getByTestId('feedback-text')).toHaveProp('value', 'It hangs.');
  });

  it('keeps what was typed when a link is opened, which waits until it is closed', async () => {
    const openTarget = jest.fn();
    await write('It hangs.');
    await act(async () => uncoverScreens(openTarget));
    expect(screen.getByTestId('feedback-text')).toHaveProp('value', 'It hangs.');
    expect(openTarget).not.toHaveBeenCalled();
    await press('cancel');
    await waitFor(() => expect(openTarget).toHaveBeenCalledTimes(1));
  });

  it('starts empty after it was cancelled', async () => {
    await write('Never mind.');
    await press('cancel');
    await open();
    expect(screen.getByTestId('feedback-text')).toHaveProp('value', '');
  });
});

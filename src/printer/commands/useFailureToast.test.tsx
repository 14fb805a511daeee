/*
 * Checks which texts the toast shows after a failed command. Each test lets a small Screen
 * component hand its `tellFailure` out through a variable, as a pending command would hold it, and
 * calls it after something has changed: the language, or whether the screen is still mounted. The
 * expected texts follow from the error's class and from that state at the time of the call.
 */
import { act, screen } from '@testing-library/react-native';

import { i18n } from '../../i18n/i18n';
import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { NoAnswerError, PrinterAwayError, RpcFailureError } from '../../realtime/commands/rpcFailure';
import { renderInApp } from '../../ui/testing';
import { PrinterNameContext, RefusalAdviceContext } from '../model/PrinterModelProvider';
import { useFailureToast } from './useFailureToast';

it('speaks the language that the user has when a command fails, not the one of his press', async () => {
  let fail = () => {};
  function Screen() {
    const { tellFailure } = useFailureToast();
    // as a callback that was handed over at the press
    fail = () => tellFailure((t) => t('printerView.pauseFailed'), new PrinterAwayError(null));
    return null;
  }
  await renderInApp(<Screen />);
  // Kept from before the language change, since a new render of Screen would put a newer callback
  // into `fail`.
  const pressed = fail;
  await act(() => i18n.changeLanguage('de'));
  await act(pressed);
  expect(screen.getByText(i18n.getFixedT('de')('printerView.pauseFailed'))).toBeOnTheScreen();
  expect(screen.getByText(i18n.getFixedT('de')('printerView.offlineTitle'))).toBeOnTheScreen();
  // The i18n instance is shared, and the table below expects English texts.
  await act(() => i18n.changeLanguage('en'));
});

describe('what the user hears', () => {
  const [failed, unknown, advice] = ['Failed to pause print', 'The printer did not answer.', 'Close the cover'];
  const refusal = new RpcFailureError(ReplyError.INVALID_STATE_FOR_REQUEST, '');

  // The columns are the case's name, the error, whether the screen has gone, and the texts
  // expected. When it has gone, the printer's name takes the title and the advice is dropped, so
  // the refusal gives 'Heron' and the failure but not 'Close the cover'.
  it.each<[string, unknown, boolean, string[]]>([
    ['a refusal', refusal, false, [failed, advice]],
    ['a lost link', new Error('no link'), false, [failed]],
    ['no answer', new NoAnswerError(null), false, [unknown]],
    ['a refusal, when he looks at another printer', refusal, true, ['Heron', failed]],
    ['no answer, when he looks at another printer', new NoAnswerError(null), true, ['Heron', unknown]],
  ])('of %s', async (_case, error, hasLeft, heard) => {
    let fail = () => {};
    function Screen() {
      const { tellFailure } = useFailureToast();
      fail = () => tellFailure((t) => t('printerView.pauseFailed'), error, 'toContinue');
      return null;
    }
    const page = (isThere: boolean) => (
      <PrinterNameContext value="Heron">
        <RefusalAdviceContext value={() => ({ toContinue: advice })}>{isThere && <Screen />}</RefusalAdviceContext>
      </PrinterNameContext>
    );
    const { rerender } = await renderInApp(page(true));
    // Takes only Screen away. Its unmount aborts the signal that `tellFailure` reads, while the
    // callback in `fail` stays callable.
    if (hasLeft) await rerender(page(false));
    await act(fail);
    // Searches for all four candidates, so a text that should not be there fails the test as well
    // as one that is missing.
    const shown = [failed, unknown, advice, 'Heron'].filter((text) => screen.queryByText(text, { exact: false }));
    // Sorted on both sides, as the filter keeps its own order and not that of the table.
    expect(shown.sort()).toEqual(heard.sort());
  });
});

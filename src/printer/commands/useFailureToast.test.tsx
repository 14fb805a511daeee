import { act, screen } from '@testing-library/react-native';

import { i18n } from '../../i18n/i18n';
import { PrinterAwayError } from '../../realtime/commands/rpcFailure';
import { renderInApp } from '../../ui/testing';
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
  const pressed = fail;
  await act(() => i18n.changeLanguage('de'));
  await act(pressed);
  expect(screen.getByText(i18n.getFixedT('de')('printerView.pauseFailed'))).toBeOnTheScreen();
  expect(screen.getByText(i18n.getFixedT('de')('printerView.offlineTitle'))).toBeOnTheScreen();
  await act(() => i18n.changeLanguage('en'));
});

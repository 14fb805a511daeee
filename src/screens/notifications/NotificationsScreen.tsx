import { useIsFocused } from '@react-navigation/native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { useGoBack } from '../../ui/useGoBack';
import { NotificationsView } from './NotificationsView';

/** The notifications as a screen of their own, for those who come by a link or have no printer. */
export function NotificationsScreen() {
  const { top, bottom } = useSafeAreaInsets();
  const { currentPrinter } = useCurrentPrinterCtx();
  return (
    <NotificationsView
      serial={currentPrinter?.serial ?? null}
      onScreen={useIsFocused()}
      insets={{ top: top + 8, bottom: bottom + 24 }}
      onBack={useGoBack()}
    />
  );
}

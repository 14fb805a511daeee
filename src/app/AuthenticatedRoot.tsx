import { useEffect, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { useSettingsOfNewPrinters } from '../notifications/useSettingsCompletion';
import { InertView } from '../platform/InertView';
import type { InertViewProps } from '../platform/InertViewTypes';
import { AppOnboardingGuide } from '../screens/onboarding/AppOnboardingGuide';
import { SignedInContext, type SignedIn } from '../session/SignedIn';
import { SentryFeedback } from '../ui/feedback/SentryFeedback';
import { ScreenPlace } from '../ui/page/ScreenPlace';
import { useIsSheetOpen } from '../ui/popup/screenCovers';
import { Dispensable } from './Dispensable';
import { drainPendingDeepLink } from './links/deepLinks';
import { ErrorBoundary } from './navigation/ErrorBoundary';
import { usePushNotifications } from './push/usePushNotifications';
import { PrintersStackScreen } from './PrintersStackScreen';
import { UpdatePrompt } from './UpdatePrompt';
import { useAppGuide } from './useAppGuide';
import { useShakeToReportBug } from './useShakeToReportBug';

interface AuthenticatedRootProps extends SignedIn {
  /** The account was made in this run of the app. */
  newAccount: boolean;
}

/** Everything that exists only for a signed-in user. */
export function AuthenticatedRoot({ user, logOut, refreshUser, newAccount }: AuthenticatedRootProps) {
  const signedIn = useMemo(() => ({ user, logOut, refreshUser }), [user, logOut, refreshUser]);
  const guide = useAppGuide(newAccount);
  useShakeToReportBug(guide.isShown === false);
  usePushNotifications();
  useSettingsOfNewPrinters();
  // Effects of children run first: the navigator is there.
  useEffect(drainPendingDeepLink, []);
  return (
    <SignedInContext.Provider value={signedIn}>
      <Screens inert={guide.isShown === true}>
        <ErrorBoundary name="PrintersStack">
          <SentryFeedback>
            <ScreenPlace isInFront={guide.isShown === false}>
              <PrintersStackScreen />
            </ScreenPlace>
          </SentryFeedback>
        </ErrorBoundary>
      </Screens>
      {guide.isShown && (
        <Dispensable name="AppOnboardingGuide" onFailure={guide.giveUp}>
          <ScreenPlace isInFront>
            <AppOnboardingGuide onClose={guide.close} />
          </ScreenPlace>
        </Dispensable>
      )}
      {guide.isShown === false && <UpdatePrompt />}
    </SignedInContext.Provider>
  );
}

/** A phone's screen reader would also read what lies behind a sheet. A browser keeps to the sheet, which is a dialog there. */
function Screens(props: InertViewProps) {
  const isBehindSheet = useIsSheetOpen();
  return (
    <InertView
      {...props}
      importantForAccessibility={isBehindSheet ? 'no-hide-descendants' : 'auto'}
      // a view that comes and goes would take all screens out of their place for a moment
      collapsable={false}
      style={styles.fill}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

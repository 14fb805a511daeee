import * as SystemUI from 'expo-system-ui';
import { useEffect, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import '../i18n/i18n';
import { finishEndingPush } from '../notifications/pushRegistration';
import { afterFirstPicture } from '../platform/firstPicture';
import { subscribeNetwork } from '../platform/network';
import { OnboardingScreen } from '../screens/onboarding/OnboardingScreen';
import { ForgotPasswordScreen } from '../screens/sign-in/ForgotPasswordScreen';
import { LoginScreen } from '../screens/sign-in/LoginScreen';
import { RegisterScreen } from '../screens/sign-in/RegisterScreen';
import { SessionUnavailableScreen } from '../screens/sign-in/SessionUnavailableScreen';
import { followNetwork } from '../session/queryClient';
import { setSignOutSteps } from '../session/session';
import { Sentry } from '../telemetry/crashReporting';
import { finishJourneys } from '../telemetry/screenLoad';
import { LoadingOverlay } from '../ui/LoadingOverlay';
import { ScreenPlace } from '../ui/page/ScreenPlace';
import { useThemeColors } from '../ui/theme/themeStore';
import { useToast } from '../ui/toast/toast';
import { AppProviders } from './AppProviders';
import { AuthenticatedRoot } from './AuthenticatedRoot';
import { root } from './boot/root';
import type { BootState, RootState } from './boot/rootController';
import { DevelopmentGallery } from './DevelopmentGallery';
import { Dispensable } from './Dispensable';
import { useFontsLoaded } from './fonts';
import { SIGN_OUT_STEPS } from './signOutSteps';
import { holdSplashScreen, useSplashScreen } from './useSplashScreen';

holdSplashScreen();
followNetwork();
setSignOutSteps(SIGN_OUT_STEPS);
// nobody may get the messages of a user who signed out without a network
afterFirstPicture(() => subscribeNetwork(({ connected }) => void (connected && finishEndingPush())));

export const App = Sentry.wrap(() => (
  <AppProviders>
    <WindowBackground />
    <Root />
  </AppProviders>
));

function Root() {
  const state = useSyncExternalStore(root.subscribe, root.getState, root.getState);
  const areFontsLoaded = useFontsLoaded();
  const isOpen = areFontsLoaded && state.boot !== 'loading';

  useSplashScreen(isOpen);
  useJourneyEnd(areFontsLoaded, state.boot);
  useToastsEnd(state.boot === 'authenticated');

  return isOpen ? <RootContent state={state} /> : <LoadingOverlay />;
}

function RootContent({ state }: { state: RootState }) {
  if (DevelopmentGallery) return <DevelopmentGallery />;
  if (state.boot === 'authenticated' && state.user) {
    const { user, newAccount, loggingOut } = state;
    if (loggingOut) return <LoadingOverlay />;
    return (
      <AuthenticatedRoot user={user} logOut={root.logOut} refreshUser={root.refreshUser} newAccount={newAccount} />
    );
  }
  return (
    <ScreenPlace isInFront>
      {state.boot === 'onboarding' ? (
        <Welcome isRevisited={state.welcomeSeen} />
      ) : (
        <SafeAreaView style={styles.fill}>
          <SignedOutContent state={state} />
        </SafeAreaView>
      )}
    </ScreenPlace>
  );
}

function Welcome({ isRevisited }: { isRevisited: boolean }) {
  function goBack() {
    if (isRevisited) root.show('login');
    return isRevisited;
  }
  return (
    <Dispensable name="OnboardingScreen" onFailure={() => root.endWelcome(false)}>
      <OnboardingScreen onComplete={() => root.endWelcome(true)} onBack={goBack} />
    </Dispensable>
  );
}

function SignedOutContent({ state }: { state: RootState }) {
  switch (state.boot) {
    case 'unavailable':
      return (
        <SessionUnavailableScreen
          cause={state.unavailable}
          onRetry={root.retryBoot}
          onLogout={() => void root.logOutFromBoot()}
          retrying={state.retrying}
          loggingOut={state.loggingOut}
        />
      );
    case 'register':
      return <RegisterScreen onRegister={root.signUp} onBack={() => root.show('login')} />;
    case 'forgotPassword':
      return <ForgotPasswordScreen onBack={() => root.show('login')} />;
    default:
      return (
        <LoginScreen
          onLogin={root.logIn}
          onForgotPassword={() => root.show('forgotPassword')}
          onRegister={() => root.show('register')}
          onBack={() => root.show('onboarding')}
        />
      );
  }
}

/** The signed-in screens end their journeys themselves, once they show what the user came for. */
function useJourneyEnd(areFontsLoaded: boolean, boot: BootState) {
  useEffect(() => {
    if (!areFontsLoaded) return;
    if (boot === 'onboarding' || boot === 'login') finishJourneys(boot, 'ready');
    if (boot === 'unavailable') finishJourneys('unavailable', 'failed');
  }, [areFontsLoaded, boot]);
}

/** What the app has told one user is not for the next. */
function useToastsEnd(isSignedIn: boolean) {
  const { dropPassing } = useToast();
  useEffect(() => (isSignedIn ? dropPassing : undefined), [isSignedIn, dropPassing]);
}

/** The system shows the window's own colour while the keyboard or a rotation uncovers it. */
function WindowBackground() {
  const { background } = useThemeColors();
  useEffect(() => {
    SystemUI.setBackgroundColorAsync(background).catch(() => {}); // cosmetic
  }, [background]);
  return null;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

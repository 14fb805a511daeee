import { useGoBack } from '../../ui/useGoBack';
import { AppOnboardingGuide } from './AppOnboardingGuide';

/** The guide on a page of its own, for who opens it again. */
export function AppOnboardingScreen() {
  const goBack = useGoBack();
  return <AppOnboardingGuide onClose={goBack} onBackFromStart={goBack} />;
}

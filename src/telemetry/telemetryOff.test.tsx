/*
 * Proves that the app runs with both reporting services switched off. The two client libraries are
 * replaced by factories that throw, so loading either one fails the test. The exported functions
 * are then called in one go, after which the local counters must have moved and no request may
 * have gone out.
 */
import { render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { AnalyticsEvent, identifyAnalyticsUser, resetAnalyticsUser, trackEvent, trackScreenView } from './analytics';
import {
  clearSentryUser,
  reactNavigationIntegration,
  Sentry,
  setSentryPrinterScope,
  setSentryUser,
} from './crashReporting';
import { reportUserFacingFailure } from './failureReport';
import { getAnalyticsStats } from './stats';

/**
 * The prefix `mock` is required: Jest lifts `jest.mock` above this line and lets a factory use
 * outside names only if they begin so.
 */
const mockNeverLoaded = (name: string) => () => {
  throw new Error(`${name} was loaded`);
};
// Just these two settings are replaced; the rest of the configuration is the real one.
jest.mock('../config', () => ({ ...jest.requireActual('../config'), SENTRY_DSN: '', AMPLITUDE_API_KEY: '' }));
jest.mock('@sentry/react-native', () => mockNeverLoaded('the crash reporter')());
jest.mock('@amplitude/analytics-react-native', () => mockNeverLoaded('the analytics client')());

it('loads and sends nothing without its settings, while everything can be called and events are counted', async () => {
  const post = jest.spyOn(globalThis, 'fetch');
  // The wrapper and the mask still have to render their children, or the app would stay blank.
  const Root = Sentry.wrap(() => (
    <Sentry.Mask testID="mask">
      <Text>content</Text>
    </Sentry.Mask>
  ));
  await render(<Root />);
  expect(screen.getByText('content')).toBeTruthy();

  setSentryUser({ id: 1 });
  identifyAnalyticsUser({ id: 1 });
  setSentryPrinterScope(null);
  reactNavigationIntegration.registerNavigationContainer({});
  trackScreenView('Home');
  trackEvent(AnalyticsEvent.RealtimeConnectionLost, { kind: 'timeout' });
  reportUserFacingFailure({ area: 'rest', op: 'load-printers', cause: 'network' });
  Sentry.captureFeedback({ message: 'hello' });
  resetAnalyticsUser();
  clearSentryUser();

  // The stats hold one entry per event name, so this means two different names, not two calls.
  expect(getAnalyticsStats()).toHaveLength(2);
  expect(post).not.toHaveBeenCalled();
});

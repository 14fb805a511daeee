/*
 * Shows a web page under the browser header, with an overlay while it loads and a failed state
 * with a retry. An outer component reads the route and gives the inner one a key, so that a retry
 * starts with fresh state. For an address that isVelmarinWebUrl accepts, the session cookie is set
 * before the page is mounted. From then on the callbacks of WebPage drive the loading state and
 * the title.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { isVelmarinWebUrl } from '../../lib/isVelmarinWebUrl';
import { WebPage } from '../../platform/WebPage';
import type { WebPageHandle } from '../../platform/WebPageTypes';
import { useSignedIn } from '../../session/SignedIn';
import { setWebSessionCookie } from '../../session/webSession';
import { FailedState } from '../../ui/FailedState';
import { Icon } from '../../ui/Icon';
import { LoadingOverlay } from '../../ui/LoadingOverlay';
import { useThemeColors } from '../../ui/theme/themeStore';
import { useGoBack } from '../../ui/useGoBack';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { BrowserHeader } from './BrowserHeader';
import { pageTitle } from './pageTitle';
import { supportFormPrefillScript } from './supportFormPrefillScript';

type BrowserRoute = RouteProp<Pick<ReactNavigation.RootParamList, 'InternalBrowser'>, 'InternalBrowser'>;

/** A web page inside the app. The maker's own pages know the signed-in user. */
export function InternalBrowserScreen() {
  const { params } = useRoute<BrowserRoute>();
  // Counts retries only to change the key: going from 0 to 1 makes React discard the old Browser,
  // with its failed state and its page, and mount a new one.
  const [attempt, setAttempt] = useState(0);
  // another page, or another attempt, begins anew
  return <Browser key={`${attempt} ${params.url}`} {...params} onRetry={() => setAttempt(attempt + 1)} />;
}

function Browser({ url, title, fillsSupportForm, onRetry }: BrowserRoute['params'] & { onRetry: () => void }) {
  const { t } = useTranslation();
  const { background } = useThemeColors();
  const { first_name: firstName, last_name: lastName, email } = useSignedIn().user;
  const goBack = useGoBack();
  const page = useRef<WebPageHandle>(null);
  // Pages of other sites need no cookie and are ready at once. The others wait, and the overlay
  // already shows, since the state starts as 'loading'.
  const [isReady, setIsReady] = useState(!isVelmarinWebUrl(url));
  const [state, setState] = useState<'loading' | 'there' | 'failed'>('loading');
  // Follows the user through links and feeds the header title, while `url` stays the address that
  // was opened.
  const [inSight, setInSight] = useState(url);

  // Runs until the cookie is set, then returns early. The flag keeps a promise that resolves after
  // unmounting from touching the state.
  useEffect(() => {
    if (isReady) return undefined;
    let isCurrent = true;
    void setWebSessionCookie(url).then(() => isCurrent && setIsReady(true));
    return () => {
      isCurrent = false;
    };
  }, [isReady, url]);
  // The hardware button goes to the page's own history first. In the failed state, or before the
  // page is mounted, there is no page to ask and the result is falsy.
  useHardwareBack(() => state !== 'failed' && page.current?.goBack());

  // Memoised, so WebPage gets the same function until the user's details or the form flag change.
  const scriptFor = useCallback(
    (address: string) => {
      // Tests the address at hand rather than the one opened, because links may have led to
      // another site, which gets no script and so no name or email.
      if (!fillsSupportForm || !isVelmarinWebUrl(address)) return null;
      // by the time that it runs, the page may have led elsewhere
      const origin = JSON.stringify(new URL(address).origin);
      // JSON.stringify turns the origin into a quoted script literal. The `if` has no braces and
      // governs one statement, so the prefill script has to be a single statement or block for the
      // check to cover it.
      return `if (location.origin === ${origin}) ${supportFormPrefillScript(firstName ?? '', lastName ?? '', email ?? '')}`;
    },
    [fillsSupportForm, firstName, lastName, email],
  );

  // A failure removes WebPage altogether, and onEnd leaves 'failed' as it is, so an end reported
  // after a failure does not hide the message. The overlay lets touches through to the page while
  // it loads.
  return (
    <View style={[styles.screen, { backgroundColor: background }]} testID="internal-browser">
      <BrowserHeader title={pageTitle({ url, title }, inSight)} />
      <View style={styles.page}>
        {isReady && state !== 'failed' && (
          <WebPage
            ref={page}
            url={url}
            onStart={() => setState('loading')}
            onEnd={() => setState((current) => (current === 'failed' ? current : 'there'))}
            onFail={() => setState('failed')}
            onLeave={goBack}
            onAddress={setInSight}
            scriptFor={scriptFor}
          />
        )}
        {state === 'loading' && (
          <View pointerEvents="none" style={StyleSheet.absoluteFill}>
            <LoadingOverlay />
          </View>
        )}
        {state === 'failed' && (
          <FailedState
            icon={Icon.CloudOffline}
            title={t('browser.failedTitle')}
            message={t('browser.failedMessage')}
            onRetry={onRetry}
            name="browser"
          />
        )}
      </View>
    </View>
  );
}

/**
 * The page view takes the height that the header leaves and is what the overlay fills, so the
 * close button stays visible during loading.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { flex: 1 },
});

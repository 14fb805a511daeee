import { useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';

import { hasPassed } from '../lib/hasPassed';
import { placeOf } from '../lib/pageRules';
import { openExternalUrl } from './openExternalUrl';
import type { WebPageProps } from './WebPageTypes';

/** The library opens whatever is not listed by itself, and asks nobody. */
const ORIGINS = ['*'];
/** So long after a touch on the page it may open another app. */
const TOUCH_COUNTS_MS = 1000;

/**
 * Only pages that we trust: on Android the library lets every page film at once when the app may use the camera. Others
 * open in the phone's browser.
 */
export function WebPage({ ref, url, onStart, onEnd, onFail, onLeave, onAddress, scriptFor }: WebPageProps) {
  const view = useRef<WebView>(null);
  const canGoBack = useRef(false);
  const isPageThere = useRef(false);
  const touchedAt = useRef(-Infinity);
  const [outside, setOutside] = useState(placeOf(url) === 'inside' ? null : url);
  useImperativeHandle(ref, () => ({
    goBack() {
      if (canGoBack.current) view.current?.goBack();
      return canGoBack.current;
    },
  }));

  useEffect(() => {
    if (outside === null) return;
    const isOpened = placeOf(outside) === 'web' ? openExternalUrl(outside) : Promise.resolve(false);
    void isOpened.then((isThere) => (isThere ? onLeave() : onFail()));
    // oxlint-disable-next-line react/exhaustive-deps -- once for each page
  }, [outside]);

  /** Whether the view itself goes to the address. */
  function follow(address: string): boolean {
    const place = placeOf(address);
    if (place === 'web') {
      if (isPageThere.current) void openExternalUrl(address);
      else setOutside(address);
    }
    // Android does not tell a tap from a script.
    if (place === 'app' && !hasPassed(TOUCH_COUNTS_MS, touchedAt.current)) {
      touchedAt.current = -Infinity;
      void openExternalUrl(address);
    }
    return place === 'inside';
  }

  if (outside !== null) return null;
  return (
    <View style={styles.page} onTouchEndCapture={() => (touchedAt.current = Date.now())}>
      <WebView
        ref={view}
        source={{ uri: url }}
        originWhitelist={ORIGINS}
        // Android asks about web addresses of the page alone, and does not say so; elsewhere a frame may show any site.
        onShouldStartLoadWithRequest={(request) =>
          (request.isTopFrame === false && /^https?:/i.test(request.url)) || follow(request.url)
        }
        // without this, a new window opens by itself whatever it is given
        onOpenWindow={({ nativeEvent: { targetUrl } }) => {
          if (follow(targetUrl)) view.current?.injectJavaScript(`location.href = ${JSON.stringify(targetUrl)}; true;`);
        }}
        allowsBackForwardNavigationGestures
        onLoadStart={onStart}
        onLoadEnd={({ nativeEvent }) => {
          isPageThere.current = true;
          const script = 'code' in nativeEvent ? null : scriptFor?.(nativeEvent.url);
          if (script) view.current?.injectJavaScript(script);
          onEnd();
        }}
        onError={onFail}
        onRenderProcessGone={onFail}
        onNavigationStateChange={(state) => {
          canGoBack.current = state.canGoBack;
          // a sent form asks nobody, nor does a phone too busy to answer within a quarter of a second
          if (placeOf(state.url) === 'web') setOutside(state.url);
          onAddress(state.url);
        }}
        // ours is shown over the page in both cases
        renderLoading={() => <></>}
        renderError={() => <></>}
        style={styles.transparent}
        testID="web-page"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  transparent: { flex: 1, backgroundColor: 'transparent' },
});

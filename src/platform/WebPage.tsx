import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';

import type { WebPageProps } from './WebPageTypes';

/** Other addresses, such as those of mails, go to the system. */
const ORIGINS = ['http://*', 'https://*', 'about:srcdoc'];

export function WebPage({ ref, url, onStart, onEnd, onFail, onAddress, scriptFor }: WebPageProps) {
  const view = useRef<WebView>(null);
  const canGoBack = useRef(false);
  useImperativeHandle(ref, () => ({
    goBack() {
      if (canGoBack.current) view.current?.goBack();
      return canGoBack.current;
    },
  }));

  return (
    <WebView
      ref={view}
      source={{ uri: url }}
      originWhitelist={ORIGINS}
      allowsBackForwardNavigationGestures
      onLoadStart={onStart}
      onLoadEnd={({ nativeEvent }) => {
        const script = 'code' in nativeEvent ? null : scriptFor?.(nativeEvent.url);
        if (script) view.current?.injectJavaScript(script);
        onEnd();
      }}
      onError={onFail}
      onRenderProcessGone={onFail}
      onNavigationStateChange={(state) => {
        canGoBack.current = state.canGoBack;
        onAddress(state.url);
      }}
      // ours is shown over the page in both cases
      renderLoading={() => <></>}
      renderError={() => <></>}
      style={styles.page}
      testID="web-page"
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: 'transparent' } });

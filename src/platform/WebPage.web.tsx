import { useEffect, useImperativeHandle, useState } from 'react';

import type { WebPageProps } from './WebPageTypes';

const FRAME = { border: 0, flex: 1, width: '100%', backgroundColor: 'white' };

/** A frame: what happens in it is its site's secret, and going back in it is up to the browser. */
export function WebPage({ ref, url, onStart, onEnd, onFail }: WebPageProps) {
  const [isThere, setIsThere] = useState(false);
  useImperativeHandle(ref, () => ({ goBack: () => false }));

  // a frame does not tell when its page cannot be had
  useEffect(() => {
    let isCurrent = true;
    onStart();
    fetch(url, { mode: 'no-cors' }).then(
      () => isCurrent && setIsThere(true),
      () => isCurrent && onFail(),
    );
    return () => {
      isCurrent = false;
    };
    // oxlint-disable-next-line react/exhaustive-deps -- once for each page
  }, [url]);

  return isThere ? (
    <iframe
      data-testid="web-page"
      title={url}
      src={url}
      sandbox="allow-forms allow-popups allow-same-origin allow-scripts"
      style={FRAME}
      onLoad={onEnd}
    />
  ) : null;
}

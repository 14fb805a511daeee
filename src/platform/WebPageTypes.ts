import type { Ref } from 'react';

export interface WebPageHandle {
  /** One page back in the view's own history; false when there is none. */
  goBack(): boolean;
}

export interface WebPageProps {
  ref?: Ref<WebPageHandle>;
  url: string;
  /** A page begins to load. */
  onStart: () => void;
  /** A page is there. */
  onEnd: () => void;
  onFail: () => void;
  /** The page has opened in the phone's browser instead, and there is nothing to show here. */
  onLeave: () => void;
  /** The address of the page in sight has changed, by a link or a redirect. Not heard of where another site hides it. */
  onAddress: (url: string) => void;
  /** What runs in the page that has loaded at that address. */
  scriptFor?: (url: string) => string | null;
}

import { useLayoutEffect, useRef } from 'react';
import type { View } from 'react-native';

import type { UseHeight } from './useHeightTypes';

/** `onLayout` also looks for the view's place on the page, in which a list would spend a third of its time. */
export const useHeight: UseHeight = (onHeight) => {
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const element = view.current as unknown as Element;
    followers.set(element, onHeight);
    observer.observe(element);
    return () => observer.unobserve(element);
    // oxlint-disable-next-line react/exhaustive-deps -- the same function for the view's whole life
  }, []);
  return { ref: view };
};

const followers = new WeakMap<Element, (height: number) => void>();
const observer = new ResizeObserver((entries) => {
  for (const { target, borderBoxSize } of entries) followers.get(target)?.(borderBoxSize[0]!.blockSize);
});

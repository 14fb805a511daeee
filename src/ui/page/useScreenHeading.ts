import { type RefObject, use, useEffect, useRef } from 'react';
import type { HostInstance } from 'react-native';

import { setPageTitle } from '../../platform/pageTitle';
import { leadToHeading } from '../../platform/screenFocus';
import { IsScreenInFront } from './ScreenPlace';

/**
 * For the heading of a screen. In a browser it names the page, and is where keyboard and screen reader begin. An empty
 * one is no heading.
 */
export function useScreenHeading<View extends HostInstance>(title: string): RefObject<View | null> {
  const heading = useRef<View>(null);
  const isShown = use(IsScreenInFront) && title !== '';
  useEffect(() => {
    if (isShown) setPageTitle(title);
  }, [isShown, title]);
  useEffect(() => {
    if (isShown && heading.current) leadToHeading(heading.current);
  }, [isShown]);
  return heading;
}

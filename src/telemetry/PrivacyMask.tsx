import type { FlexStyle, ViewProps } from 'react-native';
import { StyleSheet, View } from 'react-native';

import { AMPLITUDE_API_KEY, SENTRY_DSN } from '../config';
import { crashMaskView } from '../platform/crashClient';
import { replayMaskView } from '../platform/sessionReplay';

/** What a container does to its children; the rest of a style concerns the container itself. */
const CHILD_LAYOUT = [
  'alignContent',
  'alignItems',
  'columnGap',
  'direction',
  'flexDirection',
  'flexWrap',
  'gap',
  'justifyContent',
  'rowGap',
] as const satisfies readonly (keyof FlexStyle)[];

const CrashMask = SENTRY_DSN === '' ? View : crashMaskView();
const ReplayMask = AMPLITUDE_API_KEY === '' ? null : replayMaskView();

/** A plain view whose content no recorder of the screen gets to see. */
export function PrivacyMask({ children, style, ...props }: ViewProps) {
  if (!ReplayMask) {
    return (
      <CrashMask {...props} style={style}>
        {children}
      </CrashMask>
    );
  }
  // Each recorder knows only its own kind of view, so one stands in the other and the layout of a single view is kept.
  const flat = StyleSheet.flatten(style) ?? {};
  const childLayout = Object.fromEntries(CHILD_LAYOUT.map((name) => [name, flat[name]]));
  return (
    <ReplayMask {...props} mask="amp-block" style={[flat, styles.outer]}>
      <CrashMask style={[childLayout, styles.inner]}>{children}</CrashMask>
    </ReplayMask>
  );
}

const styles = StyleSheet.create({
  outer: {
    alignItems: 'stretch',
    columnGap: 0,
    flexDirection: 'column',
    flexWrap: 'nowrap',
    gap: 0,
    justifyContent: 'flex-start',
    rowGap: 0,
  },
  inner: { flexGrow: 1, flexShrink: 1 },
});

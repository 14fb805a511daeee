/*
 * Shows what goes around or over content: page frames, sections, empty and failed states, a header
 * and a scrim. Components that fill the space they are given stand in boxes of fixed height, so
 * that they can take their place in a scrolling list. The page and the pager borrow their content
 * from other samples.
 */
import { StyleSheet, Text, View } from 'react-native';

import { BlurHeader, HEADER_BAR_HEIGHT } from '../../ui/page/BlurHeader';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { CollapsibleSection } from '../../ui/CollapsibleSection';
import { EmptyState } from '../../ui/EmptyState';
import { FailedState } from '../../ui/FailedState';
import { FramedButton } from '../../ui/FramedButton';
import { GradientScrim } from '../../ui/GradientScrim';
import { Icon } from '../../ui/Icon';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { withAlpha } from '../../ui/theme/colors';
import { useThemeColors } from '../../ui/theme/themeStore';
import { sharedStyles } from '../../ui/theme/tokens';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { PagerSamples } from './PagerSamples';
import { SettingsSamples } from './controlSamples';

/**
 * The settings samples are there to give the page more than its 360 points can hold, so that it
 * scrolls. The refresh spinner is moved down by the height of the header bar, or it would appear
 * behind it; onRefresh resolves at once.
 */
export function PageSamples() {
  return (
    <View style={styles.page}>
      <PageFrame
        title="Notification settings"
        actions={<FramedButton shape="pill" label="Reset (2)" variant="brand" />}
      >
        <PageContent
          refreshControl={<ThemedRefreshControl progressViewOffset={HEADER_BAR_HEIGHT} onRefresh={async () => {}} />}
        >
          <SettingsSamples />
        </PageContent>
      </PageFrame>
    </View>
  );
}

/**
 * In a scrolling list nothing limits the height, so a pager that grows with its parent needs this
 * box around it.
 */
export function PagerInFrame() {
  return (
    <View style={styles.pager}>
      <PagerSamples />
    </View>
  );
}

/**
 * defaultOpen makes the row visible without a press.
 */
export function SectionSamples() {
  return (
    <>
      <CollapsibleSection title="Models" defaultOpen>
        <SettingsRow label="Gear housing v4" showSeparator={false} />
      </CollapsibleSection>
      <EmptyState icon={Icon.Timelapse} title="No timelapses yet" message="Try clearing your filters or search.">
        <FramedButton shape="pill" label="Reset" />
      </EmptyState>
      <FailedState title="Failed to load the print" onRetry={() => {}} name="sample">
        <FramedButton shape="pill" label="Go back" />
      </FailedState>
    </>
  );
}

/**
 * The accent colour as ground makes it plain how much the header and the scrim cover.
 */
export function BackdropSamples() {
  const { background, text, accent } = useThemeColors();
  return (
    <View style={[styles.window, { backgroundColor: accent }]}>
      <BlurHeader>
        <Text style={[sharedStyles.bodyText, styles.header, { color: text }]}>Header over content</Text>
      </BlurHeader>
      <GradientScrim style={styles.scrim} colors={[withAlpha('#000000', 0), background]} />
    </View>
  );
}

/**
 * Holds no colours, so it can be made once; those of the theme are added inline. The hidden
 * overflow cuts the content to the rounded corners.
 */
const styles = StyleSheet.create({
  window: { height: 160, borderRadius: 12, overflow: 'hidden' },
  page: { height: 360, borderRadius: 12, overflow: 'hidden' },
  pager: { height: 560, borderRadius: 12, overflow: 'hidden' },
  header: { padding: 16 },
  scrim: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 64 },
});

import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewProps } from 'react-native';

import { useThemeColors } from '../theme/themeStore';
import { PageHeader, type PageHeaderProps } from './PageHeader';
import { usePageScroll } from './usePageScroll';

interface PageFrameProps extends PageHeaderProps {
  /** What scrolls: a `PageContent`, or a list with the props of `usePageScroll`. Popups and trays stand beside it. */
  children: ReactNode;
  testID?: string;
}

/** A screen that was opened over another one: its header, and under it what the screen shows. */
export function PageFrame({ children, testID, ...header }: PageFrameProps) {
  const { background } = useThemeColors();
  return (
    <View style={[styles.page, { backgroundColor: background }]} testID={testID}>
      <PageHeader {...header} />
      {children}
    </View>
  );
}

interface PageContentProps extends Pick<ScrollViewProps, 'refreshControl' | 'testID'> {
  children: ReactNode;
}

/** The content of a page that is no list. */
export function PageContent({ children, ...scrollView }: PageContentProps) {
  const { props } = usePageScroll();
  return (
    <ScrollView {...scrollView} {...props} contentContainerStyle={[props.contentContainerStyle, styles.content]}>
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { gap: 24 },
});

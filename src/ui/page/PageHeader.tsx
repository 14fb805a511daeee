import type { ReactNode } from 'react';
import { StyleSheet, type Text, View, type ViewProps } from 'react-native';
import Animated, { type AnimatedProps } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { FittedText } from '../FittedText';
import { Icon, VelmarinIcon } from '../Icon';
import { RoundIconButton } from '../RoundIconButton';
import { useThemeColors } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';
import { useGoBack } from '../useGoBack';
import { BlurHeader, HEADER_BAR_HEIGHT } from './BlurHeader';
import { PAGE_SIDE_PADDING } from './pageMeasures';
import { useScreenHeading } from './useScreenHeading';

const BUTTON_SIZE = 48;

export interface PageHeaderProps {
  title: string;
  titleStyle?: AnimatedProps<ViewProps>['style'];
  /** Stand at the end of the title's line. */
  actions?: ReactNode;
  backTestID?: string;
}

/** The header of a page that was opened over another one: the way back, the page's name, and what it offers. */
export function PageHeader({ title, titleStyle, actions, backTestID = 'page-back' }: PageHeaderProps) {
  const { t } = useTranslation();
  const { left, right } = useSafeAreaInsets();
  const { text } = useThemeColors();
  const goBack = useGoBack();
  const heading = useScreenHeading<Text>(title);
  const sides = { paddingLeft: left + PAGE_SIDE_PADDING, paddingRight: right + PAGE_SIDE_PADDING };
  return (
    <BlurHeader>
      <View pointerEvents="box-none" style={[styles.bar, sides]}>
        <RoundIconButton
          accessibilityLabel={t('login.back')}
          effect="steps"
          icon={<VelmarinIcon name={Icon.ArrowLeft} size={24} color={text} />}
          onPress={goBack}
          testID={backTestID}
        />
        <Animated.View pointerEvents="none" style={[styles.middle, titleStyle]}>
          <FittedText ref={heading} accessibilityRole="header" lines={2} style={[styles.title, { color: text }]}>
            {title}
          </FittedText>
        </Animated.View>
        <View style={styles.actions}>{actions}</View>
      </View>
    </BlurHeader>
  );
}

const styles = StyleSheet.create({
  bar: { height: HEADER_BAR_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8 },
  middle: { flex: 1 },
  title: {
    maxHeight: HEADER_BAR_HEIGHT,
    textAlign: 'center',
    fontFamily: fontFamily.medium,
    fontSize: 18,
    lineHeight: 22,
  },
  // as wide as the button opposite, so that the title stands in the middle
  actions: { minWidth: BUTTON_SIZE, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
});

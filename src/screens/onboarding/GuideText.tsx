/*
 * Shows one step's title, with any children beside it, above its body text. The step is an index
 * into GUIDE_STEPS, which holds translation keys, not finished texts.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { GuideBody } from './GuideBody';
import { GUIDE_STEPS } from './guideSteps';
import { TitleRow } from './TitleRow';

interface GuideTextProps {
  step: number;
  /** Stands beside the title. */
  children?: ReactNode;
}

export function GuideText({ step, children }: GuideTextProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  // The step must be a valid index: the exclamation mark only quiets the type checker, and a step
  // out of range would throw here.
  const { titleKey, bodyKey } = GUIDE_STEPS[step]!;
  return (
    <>
      <TitleRow title={t(titleKey)} titleStyle={styles.title}>
        {children}
      </TitleRow>
      <GuideBody text={t(bodyKey)} />
    </>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    title: {
      fontFamily: fontFamily.medium,
      letterSpacing: -0.96,
      color: colors.text,
    },
  });

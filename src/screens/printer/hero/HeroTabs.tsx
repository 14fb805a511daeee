/*
 * Offers the choice between timeline and camera, with a dot on the camera's tab that shows its
 * state by colour. The chosen tab belongs to the parent and changes through onChange. A camera
 * that is unavailable disables its tab, and a press there leads to a toast instead of a change.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import type { LiveStreamUnavailableReason } from '../../../printer/model/printerModelDerivations';
import { SegTabs } from '../../../ui/SegTabs';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { useToast } from '../../../ui/toast/toast';
import { useBreath } from './useBreath';

export type HeroTab = 'timeline' | 'livecam';

/**
 * An undefined entry means there is nothing to tell: with 'unsupported' the tab is disabled, but
 * has no hint and a press shows no toast. With 'printerOff' the same text serves as hint and
 * toast.
 */
const REASONS = {
  unsupported: undefined,
  printerOff: 'printerView.liveCamPrinterOff',
  cameraOff: 'printerView.liveCamCameraOff',
  cameraUnavailable: 'printerView.liveCamCameraUnavailable',
} as const;

interface HeroTabsProps {
  tab: HeroTab;
  onChange: (tab: HeroTab) => void;
  /** How the camera is: seen, on its way, or not asked for. */
  camera: 'live' | 'connecting' | 'off';
  /**
   * Null means the camera can be chosen; each other value disables the tab, also one without a
   * text in REASONS.
   */
  unavailable: LiveStreamUnavailableReason | null;
}

/** Between the drawn build and the camera. A camera that cannot be had says why. */
export function HeroTabs({ tab, onChange, camera, unavailable }: HeroTabsProps) {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const { positive, warning, s8 } = useThemeColors();
  const reason = unavailable ? REASONS[unavailable] : undefined;
  // Needs an entry for each value of camera, or the dot would have no colour.
  const color = { live: positive, connecting: warning, off: s8 }[camera];
  return (
    <SegTabs<HeroTab>
      analyticsName="printer_hero"
      testID="hero-tabs"
      value={tab}
      onChange={onChange}
      onDisabledPress={() => reason && showToast({ message: t(reason) })}
      options={[
        { value: 'timeline', label: t('printerView.timelineTab') },
        {
          value: 'livecam',
          label: t('printerView.liveCamTab'),
          disabled: unavailable !== null,
          disabledHint: reason && t(reason),
          leading: camera === 'connecting' ? <BlinkingDot color={color} /> : <Dot color={color} />,
        },
      ]}
    />
  );
}

const Dot = ({ color }: { color: string }) => <View style={[styles.dot, { backgroundColor: color }]} />;

/**
 * A component of its own, so that the breath's hook runs only while the camera is connecting. The
 * opacity sits on a wrapper, and the dot within is the same as the still one.
 */
function BlinkingDot({ color }: { color: string }) {
  const breath = useBreath();
  const style = useAnimatedStyle(() => ({ opacity: breath.get() }), [breath]);
  return (
    <Animated.View style={style}>
      <Dot color={color} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ dot: { width: 8, height: 8, borderRadius: 4 } });

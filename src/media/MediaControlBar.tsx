import Download from 'lucide-react-native/icons/download';
import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import Share from 'lucide-react-native/icons/share-2';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import type { MediaDownloadProgress } from '../lib/downloadProgress';
import { FittedText } from '../ui/FittedText';
import type { ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../ui/theme/tokens';
import { Touchable, type TouchableProps } from '../ui/Touchable';
import { MediaDownloadIndicator } from './MediaDownloadIndicator';
import { SnapshotBar, type SnapshotControls } from './SnapshotBar';

const ICON_SIZE = 24;

const LABELS = {
  video: { save: 'jobDetail.saveTimelapse', share: 'jobDetail.shareTimelapse' },
  image: { save: 'jobDetail.saveSnapshot', share: 'jobDetail.shareSnapshot' },
} as const;

interface MediaControlBarProps {
  kind: 'video' | 'image';
  playback?: { playing: boolean; onToggle: () => void };
  onSave?: () => void;
  saving?: boolean;
  onShare?: () => void;
  sharing?: boolean;
  /** Of the download that a save or share waits for. */
  progress?: MediaDownloadProgress | null;
  /** Makes it the bar of a photo that the user can take. */
  snapshot?: SnapshotControls;
  testID?: string;
}

/** What can be done with the picture or film above it. Only that has a button which is given. */
export function MediaControlBar({ snapshot, ...props }: MediaControlBarProps) {
  if (!snapshot) return <PlainBar {...props} />;
  const { onSave, saving, onShare, sharing, testID } = props;
  return <SnapshotBar {...snapshot} {...{ onSave, saving, onShare, sharing, testID }} />;
}

function PlainBar({
  kind,
  playback,
  onSave,
  saving = false,
  onShare,
  sharing = false,
  progress,
  testID,
}: Omit<MediaControlBarProps, 'snapshot'>) {
  const { t } = useTranslation();
  const { text, onAccent } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const icon = { size: ICON_SIZE, color: text };
  const filledIcon = { ...icon, fill: text };
  const accentIcon = { ...icon, color: onAccent };
  const PlaybackIcon = playback?.playing ? Pause : Play;
  return (
    <View style={styles.bar} testID={testID}>
      {playback && (
        <Pill
          label={playback.playing ? t('jobDetail.pauseTimelapse') : t('jobDetail.playTimelapse')}
          onPress={playback.onToggle}
          testID="hero-playback-toggle"
        >
          <PlaybackIcon {...filledIcon} />
        </Pill>
      )}
      {onSave && (
        <Pill effect="acts" label={t(LABELS[kind].save)} busy={saving} onPress={onSave} testID="hero-save-media">
          {saving ? (
            <MediaDownloadIndicator progress={progress} size={ICON_SIZE} color={text} />
          ) : (
            <Download {...icon} />
          )}
        </Pill>
      )}
      {onShare && (
        <Pill
          effect="acts"
          label={t(LABELS[kind].share)}
          busy={sharing}
          isAccent
          onPress={onShare}
          testID="hero-share-media"
        >
          {sharing ? (
            <MediaDownloadIndicator progress={progress} size={ICON_SIZE} color={onAccent} />
          ) : (
            <>
              <Share {...accentIcon} />
              <FittedText style={styles.share}>{t('jobDetail.share')}</FittedText>
            </>
          )}
        </Pill>
      )}
    </View>
  );
}

interface PillProps extends Pick<TouchableProps, 'effect'> {
  label: string;
  busy?: boolean;
  isAccent?: boolean;
  onPress: () => void;
  testID: string;
  children: ReactNode;
}

function Pill({ effect, label, busy = false, isAccent = false, onPress, testID, children }: PillProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={busy}
      effect={effect}
      onPress={onPress}
      pressedOpacity={0.8}
      style={[styles.pill, isAccent && styles.accent]}
      testID={testID}
    >
      {children}
    </Touchable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      gap: 2,
      padding: 3,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.backgroundElevated,
    },
    pill: {
      flex: 1,
      height: 48,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingHorizontal: 8,
      borderWidth: 1,
      borderColor: colors.borderStrong,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.tabTrackBg,
    },
    accent: { borderColor: colors.accent, backgroundColor: colors.accent },
    share: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 16, lineHeight: 24, color: colors.onAccent },
  });

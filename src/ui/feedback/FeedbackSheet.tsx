import { useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View, type TextInput } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { Sentry } from '../../telemetry/crashReporting';
import { ButtonGroup } from '../ButtonGroup';
import { FramedButton } from '../FramedButton';
import { POINTER_ONLY } from '../pointerOnly';
import { ModalWindow } from '../popup/ModalWindow';
import { SentryMask } from '../SentryMask';
import { TextInputField } from '../TextInputField';
import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';
import { TABLET_CONTENT_MAX_WIDTH } from '../useFormFactor';
import { useKeyboardHeight } from '../useKeyboardHeight';

/** The phone shows no keyboard for a field that is not on the screen yet. */
const FOCUS_DELAY_MS = 100;

interface FeedbackSheetProps {
  visible: boolean;
  onClose: () => void;
}

/** A few words about a problem, sent to those who build the app. */
export function FeedbackSheet({ visible, onClose }: FeedbackSheetProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { bottom } = useSafeAreaInsets();
  const keyboardHeight = useKeyboardHeight(visible);
  const [text, setText] = useState('');
  const [progress, setProgress] = useState<'writing' | 'sending' | 'failed'>('writing');
  const field = useRef<TextInput>(null);
  const isSending = progress === 'sending';
  const message = text.trim();

  useEffect(() => {
    if (!visible) return undefined;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [visible]);

  function close() {
    setText('');
    setProgress('writing');
    onClose();
  }

  // A report on its way may still come back: it keeps its sheet, and with it its text.
  const cancel = isSending ? undefined : close;

  async function send() {
    setProgress('sending');
    if (await Sentry.captureFeedback({ message })) close();
    else setProgress('failed');
  }

  return (
    <ModalWindow
      visible={visible}
      label={t('feedback.title')}
      onRequestClose={() => cancel?.()}
      linksWait={message !== ''}
    >
      <Pressable {...POINTER_ONLY} onPress={cancel} style={[StyleSheet.absoluteFill, styles.backdrop]} />
      <View pointerEvents="box-none" style={styles.place}>
        {/* The height that the system tells of its keyboard leaves the bar below it out. */}
        <View style={[styles.sheet, { paddingBottom: keyboardHeight + bottom + 20 }]} testID="feedback-sheet">
          <Text accessibilityRole="header" style={styles.title}>
            {t('feedback.title')}
          </Text>
          <Text style={styles.subtitle}>{t('feedback.subtitle')}</Text>
          <SentryMask>
            <TextInputField
              ref={field}
              value={text}
              onChangeText={setText}
              editable={!isSending}
              multiline
              textAlignVertical="top"
              placeholder={t('feedback.placeholder')}
              containerStyle={styles.field}
              testID="feedback-text"
            />
          </SentryMask>
          {progress === 'failed' && (
            <Text accessibilityRole="alert" style={styles.failure} testID="feedback-failure">
              {t('feedback.sendFailed')}
            </Text>
          )}
          <ButtonGroup>
            <FramedButton label={t('feedback.cancel')} disabled={isSending} onPress={close} testID="feedback-cancel" />
            <FramedButton
              label={t(isSending ? 'feedback.sending' : 'feedback.sendReport')}
              variant="brand"
              disabled={message === ''}
              loading={isSending}
              onPress={() => void send()}
              testID="feedback-send"
            />
          </ButtonGroup>
        </View>
      </View>
    </ModalWindow>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    backdrop: { backgroundColor: colors.overlay },
    place: { flex: 1, justifyContent: 'flex-end', alignItems: 'center' },
    sheet: {
      width: '100%',
      maxWidth: TABLET_CONTENT_MAX_WIDTH,
      gap: 12,
      paddingTop: 24,
      paddingHorizontal: 20,
      borderTopLeftRadius: 24,
      borderTopRightRadius: 24,
      backgroundColor: colors.sheetBg,
    },
    title: { color: colors.text, fontFamily: fontFamily.bold, fontSize: 18, lineHeight: 24 },
    subtitle: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21 },
    field: { height: 140, paddingVertical: 12, backgroundColor: colors.inputBg },
    failure: { color: colors.dangerText, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21 },
  });

/*
 * Asks for an email address, requests a password reset for it and then swaps the form for a
 * success notice. One `progress` value drives the whole screen: what can be pressed, whether the
 * failure text shows and which of the two layouts is drawn. Sending moves it to 'sending', the
 * reply to 'sent' or 'failed', and an edit back to 'editing'. While a request is pending, neither
 * the link nor the hardware button leaves the screen.
 */
import { useState } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { requestPasswordReset } from '../../session/register';
import { DialogButton } from '../../ui/popup/DialogButton';
import { SentryMask } from '../../ui/SentryMask';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { TOLD_AT_ONCE } from '../../ui/toldAtOnce';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { NoticeLayout } from './NoticeLayout';
import { TextInputField } from '../../ui/TextInputField';
import { TextLink } from './TextLink';

/**
 * A single value instead of several flags, so that states such as sending and failed cannot hold
 * at once.
 */
type Progress = 'editing' | 'sending' | 'failed' | 'sent';

export function ForgotPasswordScreen({ onBack }: { onBack: () => void }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const [email, setEmail] = useState('');
  const [progress, setProgress] = useState<Progress>('editing');
  const isSending = progress === 'sending';
  // "   " trims to nothing and cannot be sent; "  ada  " can. The address is not checked for its
  // form here.
  const canSend = email.trim() !== '' && !isSending;

  // Shared by the link and the hardware button, so both obey the same block while a request is
  // pending.
  function handleBack() {
    if (!isSending) {
      onBack();
    }
  }
  // Returns true even when `handleBack` does nothing; in React Native that marks the press as
  // handled, so the default back action does not run during a request.
  useHardwareBack(() => {
    handleBack();
    return true;
  });

  function handleSubmit() {
    // The keyboard's send key calls this too and does not pass through the disabled button, so the
    // check is needed here.
    if (!canSend) {
      return;
    }
    setProgress('sending');
    // Both outcomes end 'sending'; without the second handler a failed request would leave the
    // field locked and the way back blocked. The address is trimmed for the request, while the
    // field keeps what was typed.
    requestPasswordReset(email.trim()).then(
      () => setProgress('sent'),
      () => setProgress('failed'),
    );
  }

  // Built once because the form and the success notice both end with it.
  const backLink = (
    <TextLink
      bold
      label={t('forgotPassword.backToLogin')}
      disabled={isSending}
      onPress={handleBack}
      testID="back-to-login"
    />
  );

  return (
    <KeyboardAvoidingView behavior="height" style={[styles.screen, { backgroundColor: colors.background }]}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        {progress === 'sent' ? (
          <NoticeLayout
            heading={t('forgotPassword.successTitle')}
            headingTestID="forgot-password-success"
            message={t('forgotPassword.successMessage')}
            footer={backLink}
          />
        ) : (
          <NoticeLayout
            heading={t('forgotPassword.title')}
            headingTestID="forgot-password-title"
            footer={
              <>
                <DialogButton
                  label={t(isSending ? 'forgotPassword.submitting' : 'forgotPassword.submit')}
                  disabled={!canSend}
                  loading={isSending}
                  onPress={handleSubmit}
                  testID="send-reset-link-button"
                />
                {backLink}
              </>
            }
          >
            <View style={styles.form}>
              <SentryMask>
                <TextInputField
                  value={email}
                  onChangeText={(text) => {
                    setEmail(text);
                    // Takes away the failure text and the field's error mark at the first change.
                    // The field is not editable while sending, so typing does not overwrite that
                    // state.
                    setProgress('editing');
                  }}
                  placeholder={t('forgotPassword.emailPlaceholder')}
                  autoCapitalize="none"
                  autoCorrect={false}
                  autoComplete="email"
                  textContentType="emailAddress"
                  keyboardType="email-address"
                  returnKeyType="send"
                  onSubmitEditing={handleSubmit}
                  editable={!isSending}
                  error={progress === 'failed'}
                  testID="email-input"
                />
              </SentryMask>
              {progress === 'failed' && (
                <Text
                  {...TOLD_AT_ONCE}
                  style={[styles.failure, { color: colors.danger }]}
                  testID="forgot-password-error"
                >
                  {t('forgotPassword.failed')}
                </Text>
              )}
            </View>
          </NoticeLayout>
        )}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

/**
 * `flexGrow` lets the content fill a tall screen, which puts the notice's footer at the bottom,
 * and still scroll on a short one.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { flexGrow: 1 },
  form: { marginTop: 24, gap: 16 },
  failure: { paddingHorizontal: 16, fontFamily: fontFamily.bold, fontSize: 14, letterSpacing: 0.21 },
});

/*
 * Collects an identifier and a password, hands them to `onLogin` and shows why a sign-in was
 * refused. A submit clears the old failure and locks the form; when the promise settles, a
 * rejection is turned into a translation key and the form is unlocked. Editing either field clears
 * the failure. Success shows nothing here, so moving on is left to the caller.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { FramedButton } from '../../ui/FramedButton';
import { SentryMask } from '../../ui/SentryMask';
import { AuthFormLayout } from './AuthFormLayout';
import { AuthHeader } from './AuthHeader';
import { FormMessage } from './FormMessage';
import { loginFailureKey } from './failureKeys';
import { PasswordField } from './PasswordField';
import { TextInputField } from '../../ui/TextInputField';
import { TextLink } from './TextLink';

export interface LoginScreenProps {
  /** Fails with an error whose message says why. */
  onLogin: (identifier: string, password: string) => Promise<void>;
  onForgotPassword: () => void;
  onRegister: () => void;
  onBack: () => void;
}

export function LoginScreen({ onLogin, onForgotPassword, onRegister, onBack }: LoginScreenProps) {
  const { t } = useTranslation();
  // Used twice: to move on from the identifier with the keyboard's next key, and to return to the
  // password after a refusal.
  const passwordInput = useRef<TextInput>(null);
  const [identifier, setIdentifier] = useState('');
  const [password, setPassword] = useState('');
  // Holds a translation key rather than a text, so the message is translated at render and a cause
  // can be told by comparing keys.
  const [failure, setFailure] = useState<ReturnType<typeof loginFailureKey> | null>(null);
  const [isSubmitting, setIsSubmitting] = useState(false);
  // True for refused credentials, not for other failures, where the password may be right. It
  // waits for the submit to end because the field is not editable before that.
  const isRefused = failure === 'login.failed' && !isSubmitting;
  // as soon as it can be edited again
  useEffect(() => {
    // A second refusal focuses the field again, because the submit in between cleared the failure
    // and made `isRefused` false.
    if (isRefused) passwordInput.current?.focus();
  }, [isRefused]);
  // The password is not trimmed, since spaces may belong to it: "   " is a password but not an
  // identifier.
  const isFilled = identifier.trim() !== '' && password !== '';

  function handleLogin() {
    // Guards the keyboard's go key as well as the button, so a second submit during a pending one
    // does not call `onLogin` again.
    if (!isFilled || isSubmitting) {
      return;
    }
    setFailure(null);
    setIsSubmitting(true);
    // The failure is set before the form unlocks. `finally` also runs after a success, so the form
    // does not stay locked if the screen remains.
    onLogin(identifier.trim(), password)
      .catch((error: unknown) => setFailure(loginFailureKey(error)))
      .finally(() => setIsSubmitting(false));
  }

  return (
    <AuthFormLayout
      header={<AuthHeader onBack={onBack} disabled={isSubmitting} testID="login-back-button" />}
      title={t('login.logInWith')}
      hasFailure={failure !== null}
      actions={
        <>
          <FramedButton
            variant="brand"
            label={t('login.signIn')}
            disabled={!isFilled}
            loading={isSubmitting}
            onPress={handleLogin}
            style={styles.submit}
            testID="sign-in-button"
          />
          <TextLink
            label={t('login.dontHaveAccount')}
            disabled={isSubmitting}
            onPress={onRegister}
            testID="dont-have-account-link"
          />
        </>
      }
    >
      <SentryMask>
        <TextInputField
          value={identifier}
          onChangeText={(text) => {
            setIdentifier(text);
            // The old message no longer fits the changed input; clearing it also removes the error
            // mark from both fields and brings back the link for a forgotten password.
            setFailure(null);
          }}
          placeholder={t('login.usernamePlaceholder')}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="username"
          textContentType="username"
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => passwordInput.current?.focus()}
          editable={!isSubmitting}
          error={failure !== null}
          testID="username-input"
        />
      </SentryMask>
      <SentryMask>
        <PasswordField
          ref={passwordInput}
          value={password}
          onChangeText={(text) => {
            setPassword(text);
            setFailure(null);
          }}
          placeholder={t('login.passwordPlaceholder')}
          autoComplete="current-password"
          textContentType="password"
          returnKeyType="go"
          onSubmitEditing={handleLogin}
          editable={!isSubmitting}
          error={failure !== null}
          testID="password-input"
        />
      </SentryMask>
      <View style={styles.messageArea}>
        {failure ? (
          <FormMessage text={t(failure)} testID="login-error" />
        ) : (
          <TextLink
            label={t('login.forgotPassword')}
            disabled={isSubmitting}
            onPress={onForgotPassword}
            style={styles.forgotPassword}
            testID="forgot-password-link"
          />
        )}
      </View>
    </AuthFormLayout>
  );
}

/**
 * 63 is three times the line height of 21 in FormMessage, so the two have to change together.
 */
const styles = StyleSheet.create({
  submit: { alignSelf: 'stretch' },
  // Room for a message of three lines, so that the form does not jump when one appears.
  messageArea: { minHeight: 63 },
  forgotPassword: { alignSelf: 'flex-start', marginHorizontal: 12 },
});

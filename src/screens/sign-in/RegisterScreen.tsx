/*
 * Shows the registration form, checks it on the device and passes it to `onRegister`. Typed text
 * is kept raw, and a trimmed copy of it is derived on each render for the checks and the request.
 * An attempt ends in errors for single fields or in one general failure, and editing clears the
 * failure and the error of that field. While a request runs, the inputs and the ways back are
 * locked, and the focus moves to the first wrong field only after that lock is lifted.
 */
import { useEffect, useRef, useState } from 'react';
import { Platform, StyleSheet, type TextInput, type TextInputProps, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import {
  type FieldErrors,
  RegisterError,
  type RegistrationField,
  type RegistrationForm,
  validateRegistration,
} from '../../session/register';
import { FramedButton } from '../../ui/FramedButton';
import { SentryMask } from '../../ui/SentryMask';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { AuthFormLayout } from './AuthFormLayout';
import { AuthHeader } from './AuthHeader';
import { fieldErrorText, registerFailureKey } from './failureKeys';
import { FormMessage } from './FormMessage';
import { PasswordField } from './PasswordField';
import { PrivacyConsent } from './PrivacyConsent';
import { TextInputField } from '../../ui/TextInputField';
import { TextLink } from './TextLink';

const EMPTY_FORM: RegistrationForm = { firstName: '', lastName: '', email: '', username: '', password: '' };

const PLAIN_TEXT = { autoCapitalize: 'none', autoCorrect: false } as const satisfies TextInputProps;

/** In the order on screen, which is also the order in which the return key walks through them. */
const FIELDS = [
  {
    field: 'firstName',
    placeholder: 'register.firstNamePlaceholder',
    input: { autoCapitalize: 'words', autoComplete: 'given-name', textContentType: 'givenName' },
  },
  {
    field: 'lastName',
    placeholder: 'register.lastNamePlaceholder',
    input: { autoCapitalize: 'words', autoComplete: 'family-name', textContentType: 'familyName' },
  },
  {
    field: 'email',
    placeholder: 'register.emailPlaceholder',
    input: { ...PLAIN_TEXT, autoComplete: 'email', textContentType: 'emailAddress', keyboardType: 'email-address' },
  },
  {
    field: 'username',
    placeholder: 'register.usernamePlaceholder',
    input: {
      ...PLAIN_TEXT,
      // no browser knows the other one
      autoComplete: Platform.OS === 'web' ? 'username' : 'username-new',
      textContentType: 'username',
    },
  },
  {
    field: 'password',
    placeholder: 'register.passwordPlaceholder',
    input: { ...PLAIN_TEXT, autoComplete: 'new-password', textContentType: 'newPassword' },
  },
] as const satisfies { field: RegistrationField; placeholder: string; input: TextInputProps }[];

interface RegisterScreenProps {
  /** Creates the account and signs in. */
  onRegister: (form: RegistrationForm) => Promise<void>;
  onBack: () => void;
}

export function RegisterScreen({ onRegister, onBack }: RegisterScreenProps) {
  const { t } = useTranslation();
  // The mounted inputs by field, for moving the focus. A ref is enough, since a change here needs
  // no new render.
  const inputs = useRef<Partial<Record<RegistrationField, TextInput | null>>>({});
  const [typed, setTyped] = useState(EMPTY_FORM);
  const [hasConsent, setHasConsent] = useState(false);
  // The errors on display. Editing a field removes its entry here but leaves `verdict` alone; if
  // the focus followed this state, correcting one field would throw the user into the next wrong
  // one while typing.
  const [fieldErrors, setFieldErrors] = useState<FieldErrors>({});
  /** the errors of the last attempt, also after some were corrected */
  const [verdict, setVerdict] = useState<FieldErrors>({});
  const [failure, setFailure] = useState<ReturnType<typeof registerFailureKey> | null>(null);
  const [isSubmitting, setIsSubmitting] = useState(false);

  // The password is not trimmed, because spaces can be part of it. The other fields lose their
  // outer spaces, so ' Ada ' is checked and sent as 'Ada'.
  const form: RegistrationForm = {
    firstName: typed.firstName.trim(),
    lastName: typed.lastName.trim(),
    email: typed.email.trim(),
    username: typed.username.trim(),
    password: typed.password,
  };
  // Complete means only that nothing is empty and the consent is given. Wrong content leaves the
  // button enabled, so that pressing it can show the errors.
  const isComplete = hasConsent && Object.values(form).every(Boolean);

  // Leaving is refused while a request runs, as its outcome would have no screen to appear on.
  function handleBack() {
    if (!isSubmitting) {
      onBack();
    }
  }
  useHardwareBack(() => {
    handleBack();
    // Also true when `handleBack` did nothing: in React Native's back handling, true means that
    // the press has been dealt with, so it does not leave the screen during a request.
    return true;
  });

  // The first field to correct can be out of sight above the keyboard.
  useEffect(() => {
    // The order of FIELDS decides, not that of the keys in the errors: with both the username and
    // the password wrong, the username gets the focus.
    const first = FIELDS.find(({ field }) => verdict[field]);
    // The inputs are not editable during a request. The service's errors arrive while
    // `isSubmitting` is still true, so this run does nothing, and the effect runs again once it
    // turns false.
    if (first && !isSubmitting) {
      inputs.current[first.field]?.focus();
    }
  }, [verdict, isSubmitting]);

  // Sets both states together at the end of a check. An empty object clears what an earlier
  // attempt left, so a later change of `isSubmitting` finds nothing to focus.
  function judge(errors: FieldErrors) {
    setFieldErrors(errors);
    setVerdict(errors);
  }

  // Updates from the current state, so that quick changes to several fields do not overwrite each
  // other.
  function edit(field: RegistrationField, text: string) {
    setTyped((current) => ({ ...current, [field]: text }));
    // Copies all errors but the one of the edited field; a field without an error changes nothing
    // on screen.
    setFieldErrors(({ [field]: _corrected, ...others }) => others);
    setFailure(null);
  }

  function handleRegister() {
    // The return key on the password field calls this too, without the button's disabled state in
    // front of it, so both conditions are needed here.
    if (!isComplete || isSubmitting) {
      return;
    }
    const errors = validateRegistration(form);
    // Runs for an empty result as well, which removes the previous attempt's messages before the
    // new request starts.
    judge(errors);
    setFailure(null);
    if (Object.keys(errors).length > 0) {
      return;
    }
    setIsSubmitting(true);
    // `catch` comes before `finally`, so the errors are set before the form is unlocked, and a
    // rejected registration does not become an unhandled rejection.
    onRegister(form)
      .catch((error: unknown) => {
        // Only this code carries errors for single fields. Any other rejection, also one that is
        // no RegisterError, becomes the one message at the end of the form.
        if (error instanceof RegisterError && error.code === 'invalid') {
          judge(error.fieldErrors);
        } else {
          setFailure(registerFailureKey(error));
        }
      })
      .finally(() => setIsSubmitting(false));
  }

  return (
    <AuthFormLayout
      header={<AuthHeader onBack={handleBack} disabled={isSubmitting} testID="register-back-button" />}
      title={t('register.signUpWith')}
      hasFailure={failure !== null}
      actions={
        <>
          <FramedButton
            variant="brand"
            label={t('register.createAccount')}
            disabled={!isComplete}
            loading={isSubmitting}
            onPress={handleRegister}
            style={styles.submit}
            testID="create-account-button"
          />
          <TextLink
            label={t('register.haveAccount')}
            disabled={isSubmitting}
            onPress={handleBack}
            testID="have-account-link"
          />
        </>
      }
    >
      {FIELDS.map(({ field, placeholder, input }, index) => {
        const Field = field === 'password' ? PasswordField : TextInputField;
        // Undefined for the last field. There the return key shows 'go' and submits; in the others
        // it moves the focus on, and 'submit' keeps the keyboard open meanwhile.
        const next = FIELDS[index + 1]?.field;
        const error = fieldErrors[field];
        const errorText = error && fieldErrorText(error);
        return (
          <View key={field} style={styles.field}>
            <SentryMask>
              <Field
                {...input}
                ref={(element) => {
                  // React passes null here when the input unmounts, hence the optional call
                  // wherever an input is focused.
                  inputs.current[field] = element;
                }}
                value={typed[field]}
                onChangeText={(text) => edit(field, text)}
                placeholder={t(placeholder)}
                returnKeyType={next ? 'next' : 'go'}
                submitBehavior={next ? 'submit' : 'blurAndSubmit'}
                onSubmitEditing={next ? () => inputs.current[next]?.focus() : handleRegister}
                editable={!isSubmitting}
                error={error !== undefined}
                testID={`register-${field}-input`}
              />
            </SentryMask>
            {errorText && <FormMessage text={t(errorText.key, errorText.values)} testID={`register-${field}-error`} />}
          </View>
        );
      })}
      <PrivacyConsent isGiven={hasConsent} onChange={setHasConsent} disabled={isSubmitting} />
      {failure && <FormMessage text={t(failure)} testID="register-error" />}
    </AuthFormLayout>
  );
}

const styles = StyleSheet.create({
  submit: { alignSelf: 'stretch' },
  field: { gap: 4 },
});

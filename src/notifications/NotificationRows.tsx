/*
 * Provides two rows for the profile page: a switch for push messages and a link to the
 * notification settings. The switch displays the state read from a hook and keeps none of its own;
 * flipping it starts registration or removal, and the outcome decides what is tracked and which
 * toast appears.
 */
import { useNavigation } from '@react-navigation/native';

import { useTranslation } from '../i18n/useTranslation';
import { push } from '../platform/push';
import { openSystemSettings } from '../platform/systemSettings';
import { trackSetting } from '../telemetry/trackSetting';
import { SettingsRow } from '../ui/settings/SettingsRow';
import { SettingsToggleRow } from '../ui/settings/SettingsToggleRow';
import { useToast } from '../ui/toast/toast';
import { switchPushOff, switchPushOn } from './pushRegistration';
import { useArePushesOn } from './pushSwitch';
import { useFailureText } from './useFailureText';
import { usePrefetchNotificationSettings } from './useSettingsCompletion';

/** The rows of the user's own page that are about notifications. */
export function NotificationRows() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  usePrefetchNotificationSettings();
  return (
    <>
      <PushRow />
      <SettingsRow
        label={t('profile.notificationSettings')}
        onPress={() => navigation.navigate('NotificationSettings')}
        testID="profile-notification-settings-row"
      />
    </>
  );
}

function PushRow() {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const failureText = useFailureText();
  const areOn = useArePushesOn();

  const track = (value: boolean) => trackSetting('profile.push_notifications', value);

  // Switching off is tracked before the work starts, whatever comes of it. Switching on is tracked
  // afterwards, by its result.
  async function set(isOn: boolean) {
    if (!isOn) {
      track(false);
      await switchPushOff();
      return;
    }
    const outcome = await switchPushOn();
    // 'registered' is tracked as true, a missing permission or a failure as false, and 'off' not
    // at all.
    if (outcome.state !== 'off') track(outcome.state === 'registered');
    if (outcome.state === 'notPermitted') {
      showToast({ variant: 'info', message: t('profile.pushPermissionDenied') });
      // The optional call skips this step where the platform offers no such function; the toast
      // has been shown either way.
      openSystemSettings?.();
    } else if (outcome.state === 'failed') {
      showToast({ variant: 'error', message: failureText(outcome.error) });
    }
  }

  return (
    <SettingsToggleRow
      label={t('profile.pushNotifications')}
      value={areOn}
      disabled={!push.isAvailable}
      helperText={push.isAvailable ? undefined : t('profile.pushUnavailable')}
      onValueChange={(isOn) => void set(isOn)}
      testID="profile-push-toggle"
    />
  );
}

/*
 * Lists the ways to get help or give feedback: rating, help pages, onboarding, contact, bug
 * report, logs and the consent to screen capture. Rows whose target is not configured are left
 * out, and internal accounts get the log viewer where others get an export. Most rows open a page
 * or a screen, while the rating row acts on a popup that is mounted in this group and reached
 * through a ref.
 */
import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';

import { SUPPORT_MAILBOX } from '../../config';
import { useTranslation } from '../../i18n/useTranslation';
import { openExternalUrl } from '../../platform/openExternalUrl';
import { useSignedIn } from '../../session/SignedIn';
import { appBugReportUrl } from '../../telemetry/appBugReportUrl';
import { isInternalAccount } from '../../telemetry/internalAccounts';
import { setScreenCaptureConsent, useScreenCaptureConsent } from '../../telemetry/screenCaptureConsent';
import { trackSetting } from '../../telemetry/trackSetting';
import type { PopupHandle } from '../../ui/popup/PopupModal';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { SettingsToggleRow } from '../../ui/settings/SettingsToggleRow';
import { MAKER_PAGES } from './makerPages';
import { NPSPopup } from './rating/NPSPopup';
import { useExportDebugLogs } from './useExportDebugLogs';
import { useOpenPage } from './useOpenPage';

/**
 * Goes into a mailto address and so has to be encoded: the blanks become %20, as in
 * Tavo%20Mobile%20Feedback.
 */
const MAIL_SUBJECT = 'Tavo Mobile Feedback';

export function SupportGroup() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { user } = useSignedIn();
  const openPage = useOpenPage();
  const exportLogs = useExportDebugLogs(t('profile.exportDebugLogsFailed'));
  // Filled by NPSPopup at the end of the group. The optional call in the row makes a press before
  // that do nothing.
  const rating = useRef<PopupHandle>(null);
  // Worked out on each render; a falsy result hides the bug report row.
  const bugReport = appBugReportUrl();
  // The switch shows the stored consent and keeps no copy of its own, so it moves only when the
  // store does.
  const mayCaptureScreen = useScreenCaptureConsent();

  // Reports the new value first and then stores it, without waiting for the write to end.
  function changeScreenCapture(isOn: boolean) {
    trackSetting('profile.screen_capture', isOn);
    void setScreenCaptureConsent(isOn);
  }

  // The contact row needs a mailbox or a support page, the same two targets that openContactUs
  // tries, so a visible row has at least one of them. The toggle is the last visible row and
  // therefore has no separator; a row added after it has to take that over.
  return (
    <SettingsGroup title={t('profile.support')}>
      <SettingsRow
        label={t('profile.rateTheApp')}
        effect="acts"
        onPress={() => rating.current?.present()}
        testID="profile-rate-the-app-row"
      />
      {MAKER_PAGES.help && (
        <SettingsRow
          label={t('profile.helpCenter')}
          onPress={() => openPage(MAKER_PAGES.help!, t('profile.helpCenter'))}
          testID="profile-help-center-row"
        />
      )}
      <SettingsRow
        label={t('profile.appOnboarding')}
        onPress={() => navigation.navigate('AppOnboarding')}
        testID="profile-app-onboarding-row"
      />
      {(SUPPORT_MAILBOX || MAKER_PAGES.support) && (
        <SettingsRow
          label={t('profile.contactUs')}
          onPress={() => void openContactUs()}
          testID="profile-contact-us-row"
        />
      )}
      {bugReport && (
        <SettingsRow
          label={t('profile.appBugReport')}
          onPress={() => openPage(bugReport, t('profile.appBugReport'))}
          testID="profile-bug-report-row"
        />
      )}
      {isInternalAccount(user.email ?? '') ? (
        <SettingsRow
          label={t('profile.diagnosticLogs')}
          onPress={() => navigation.navigate('DebugLog')}
          testID="profile-debug-logs-row"
        />
      ) : (
        <SettingsRow
          label={t('profile.exportDebugLogs')}
          effect="acts"
          onPress={() => void exportLogs()}
          testID="profile-export-debug-logs-row"
        />
      )}
      <SettingsToggleRow
        label={t('profile.screenCapture')}
        helperText={t('profile.screenCaptureHelp')}
        value={mayCaptureScreen}
        onValueChange={changeScreenCapture}
        showSeparator={false}
        testID="profile-screen-capture"
      />
      <NPSPopup sheetRef={rating} />
    </SettingsGroup>
  );
}

/** A mail to the support, or its page on a phone that cannot write mails. */
async function openContactUs() {
  // Stays falsy when there is no mailbox, which sends the code straight on to the support page.
  const mail = SUPPORT_MAILBOX && `mailto:${SUPPORT_MAILBOX}?subject=${encodeURIComponent(MAIL_SUBJECT)}`;
  // The result tells whether the mail could be opened. It has to be awaited, because a bare
  // promise is truthy and the support page would never get its turn.
  if (mail && (await openExternalUrl(mail))) return;
  if (MAKER_PAGES.support) await openExternalUrl(MAKER_PAGES.support);
}

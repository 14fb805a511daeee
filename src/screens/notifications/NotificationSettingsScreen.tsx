import { useIsFocused } from '@react-navigation/native';
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { ActivityIndicator } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { lastTicks } from '../../notifications/lastTicks';
import {
  addPress,
  type Edit,
  expandDraft,
  type NotificationDraft,
  PUSH_EVENT_TYPES,
  setPrinters,
  shownDraft,
} from '../../notifications/notificationDraft';
import { draftSaver, ownPrintsSaver, usePending } from '../../notifications/settingsSavers';
import { useFailureText } from '../../notifications/useFailureText';
import { useSettingsCompletion } from '../../notifications/useSettingsCompletion';
import { usePersistedValue } from '../../platform/persistedStore';
import { usePrinterLabels, usePrinters } from '../../printer/choice/printersQuery';
import { splitByGroup } from '../../printer/groups/groupSplit';
import { PrinterGroupChecklist } from '../../printer/groups/PrinterGroupChecklist';
import { useGroups } from '../../skyhub/groups';
import {
  changeNotificationSettings,
  NOTIFICATION_SETTINGS_KEY,
  useNotificationSettings,
} from '../../skyhub/notificationSettings';
import { updateUserProfile, USER_PROFILE_KEY, useUserProfile } from '../../skyhub/userProfile';
import type { PhaseTable } from '../../telemetry/requestPhases';
import { GROUPS_REQUEST, PRINTERS_REQUEST, useScreenLoad } from '../../telemetry/screenLoad';
import { trackSetting } from '../../telemetry/trackSetting';
import { FailedState } from '../../ui/FailedState';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { useThemeColors } from '../../ui/theme/themeStore';
import { useToast } from '../../ui/toast/toast';

/** A series of presses makes one request. */
const SAVE_DELAY_MS = 700;

const LOAD_PHASES: PhaseTable = {
  settings: { kind: 'rest', key: NOTIFICATION_SETTINGS_KEY[0] },
  profile: { kind: 'rest', key: USER_PROFILE_KEY[0] },
  printers: PRINTERS_REQUEST,
  groups: GROUPS_REQUEST,
};

const NONE: readonly never[] = [];

/** What the phone tells the user about: whose prints, which printers, which events. Each press counts at once. */
export function NotificationSettingsScreen() {
  const { t } = useTranslation();
  const { accent } = useThemeColors();
  const settings = useNotificationSettings();
  const profile = useUserProfile();
  const printers = usePrinters();
  useSettingsScreenLoad([settings, profile, printers, useGroups()]);
  const completion = useSettingsCompletion();
  // to the owner of a printer, an empty list says nothing before the service has completed it
  const isComplete = settings.data?.length || printers.data?.length === 0 || completion.isSuccess;
  const rows = isComplete ? settings.data : undefined;
  const needed = [...(rows ? [] : [settings, completion]), ...(profile.data ? [] : [profile])];
  const failed = needed.filter(({ isError }) => isError);
  const failureText = useFailureText();

  return (
    <PageFrame title={t('notificationSettings.title')} backTestID="notification-settings-back">
      <PageContent>
        {rows && profile.data ? (
          <>
            <ScopeGroup />
            <DraftGroups />
          </>
        ) : failed.length > 0 ? (
          <FailedState
            title={failureText(failed[0]!.error)}
            isRetrying={failed.some(({ isFetching }) => isFetching)}
            onRetry={() => failed.forEach(({ refetch }) => void refetch())}
            name="notification-settings"
          />
        ) : (
          <ActivityIndicator
            accessibilityLabel={t('printerView.loading')}
            color={accent}
            size="large"
            testID="notification-settings-loading"
          />
        )}
      </PageContent>
    </PageFrame>
  );
}

function ScopeGroup() {
  const { t } = useTranslation();
  const queryClient = useQueryClient();
  const onFailure = useSaveFailureToast();
  const { data: profile } = useUserProfile();
  const shown = usePending(ownPrintsSaver) ?? profile?.only_user_notifications ?? false;

  function choose(value: boolean) {
    if (value !== shown) trackSetting('notifications.only_my_prints', value);
    const save = () => updateUserProfile(queryClient, { only_user_notifications: value });
    ownPrintsSaver.change({ value, save, onFailure }, 0);
  }

  return (
    <SettingsGroup title={t('notificationSettings.aboutJobsHeader')}>
      <SettingsCheckRow
        control="radio"
        label={t('notificationSettings.onlyMyPrints')}
        checked={shown}
        onToggle={() => choose(true)}
        testID="notif-scope-mine"
      />
      <SettingsCheckRow
        control="radio"
        label={t('notificationSettings.allPrints')}
        checked={!shown}
        onToggle={() => choose(false)}
        showSeparator={false}
        testID="notif-scope-all"
      />
    </SettingsGroup>
  );
}

function DraftGroups() {
  const { t } = useTranslation();
  const { draft, change } = useDraft();
  const { data: groups = NONE } = useGroups();
  const label = usePrinterLabels();
  const split = useMemo(() => splitByGroup(draft, groups, label), [draft, groups, label]);

  return (
    <>
      <SettingsGroup title={t('notificationSettings.printersHeader')}>
        <PrinterGroupChecklist
          split={split}
          label={label}
          onTogglePrinter={(serial, value) => {
            trackSetting('notifications.printer', value, { serial });
            change(setPrinters(draft, [serial], value));
          }}
          onToggleGroup={(serials, value) => {
            trackSetting('notifications.group', value);
            change(setPrinters(draft, serials, value));
          }}
          emptyText={t('notificationSettings.empty')}
          testIDPrefix="notif"
        />
      </SettingsGroup>
      <SettingsGroup title={t('notificationSettings.eventsHeader')}>
        {PUSH_EVENT_TYPES.map((type, index) => (
          <SettingsCheckRow
            key={type}
            label={t(`notificationSettings.event.${type}`)}
            checked={draft.events[type]}
            // they are kept with each printer
            disabled={Object.keys(draft.printers).length === 0}
            onToggle={() => {
              const value = !draft.events[type];
              trackSetting(`notifications.event.${type}`, value);
              change({ ...draft, events: { ...draft.events, [type]: value } });
            }}
            showSeparator={index < PUSH_EVENT_TYPES.length - 1}
            testID={`notif-event-${type}`}
          />
        ))}
      </SettingsGroup>
    </>
  );
}

/** The switches as the service has them, and as the user sets them while that is on its way. */
function useDraft() {
  const queryClient = useQueryClient();
  // as a parent's prop they would come a moment after the press has ceased to be pending
  const { data: rows = NONE } = useNotificationSettings();
  const onFailure = useSaveFailureToast();
  const edit = usePending(draftSaver);
  const left = usePersistedValue(lastTicks);
  const draft = useMemo(() => shownDraft(rows, { edit, left }), [edit, left, rows]);
  useEffect(() => draftSaver.flush, []);

  const save = (wanted: Edit) =>
    changeNotificationSettings(queryClient, (known) => expandDraft(shownDraft(known, { edit: wanted }), known));

  return {
    draft,
    change(changed: NotificationDraft) {
      const next = addPress(edit, draft, changed);
      void lastTicks.set(next.ticks);
      draftSaver.change({ value: next, save, onFailure }, SAVE_DELAY_MS);
    },
  };
}

function useSaveFailureToast() {
  const { showToast } = useToast();
  const failureText = useFailureText();
  return (error: unknown) => showToast({ variant: 'error', message: failureText(error) });
}

interface LoadedQuery {
  data: unknown;
  isFetching: boolean;
  isError: boolean;
}

function useSettingsScreenLoad(queries: readonly LoadedQuery[]) {
  const isComplete = queries.every(({ data }) => data !== undefined);
  useScreenLoad('notification_settings', {
    active: useIsFocused(),
    ready: isComplete && !queries.some(({ isFetching }) => isFetching),
    failReason: queries.some(({ data, isError }) => isError && data === undefined) ? 'load_failed' : null,
    cachedContent: isComplete,
    phases: LOAD_PHASES,
  });
}

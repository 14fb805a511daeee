/*
 * Shows the recorded logs, usage statistics, build configuration and logged-in user on one
 * scrolling screen. The telemetry stores own the data: the screen and its parts subscribe to them
 * and redraw on a change, while the level choice and the open state of the log are local state.
 * One FlatList carries everything, with the log entries as its rows and all other sections in its
 * list header, so the page has a single scroller. The header buttons export the logs or empty the
 * stores, and the sections learn of that through their subscriptions.
 */
import { useMemo, useState, useSyncExternalStore } from 'react';
import { FlatList, Text, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { toggled } from '../../../lib/toggled';
import {
  clearDebugLogs,
  type DebugLogEntry,
  type DebugLogLevel,
  getDebugLogs,
  subscribeDebugLog,
} from '../../../telemetry/appLog';
import { getDebugUser, subscribeDebugUser } from '../../../telemetry/debugUser';
import { getEnvDiagnostics } from '../../../telemetry/envDiagnostics';
import { clearStats, getAnalyticsStats, getHttpStats, getNatsStats, subscribeStats } from '../../../telemetry/stats';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { PageFrame } from '../../../ui/page/PageFrame';
import { usePageScroll } from '../../../ui/page/usePageScroll';
import { RoundIconButton } from '../../../ui/RoundIconButton';
import { SentryMask } from '../../../ui/SentryMask';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { useToast } from '../../../ui/toast/toast';
import { useExportDebugLogs } from '../useExportDebugLogs';
import { createDebugLogStyles } from './debugLogStyles';
import { DebugSection, DebugSectionHeader } from './DebugSection';
import { LevelFilter } from './LevelFilter';
import { LogRow } from './LogRow';
import { AnalyticsStatsTable, HttpStatsTable, NatsStatsTable } from './StatsTables';

/** What the app has done lately, for those who build it. */
export function DebugLogScreen() {
  const { t } = useTranslation();
  const { props } = usePageScroll();
  const styles = useThemedStyles(createDebugLogStyles);
  // React compares snapshots by identity, so getDebugLogs has to return the same array until the
  // log changes and a new one afterwards. A fresh copy per call would re-render without end, and
  // an array changed in place would leave the memo below stale.
  const entries = useSyncExternalStore(subscribeDebugLog, getDebugLogs);
  // Plain log entries stay hidden until their pill is switched on.
  const [levels, setLevels] = useState<ReadonlySet<DebugLogLevel>>(new Set(['warn', 'error']));
  const [isLogOpen, setIsLogOpen] = useState(true);
  // The filter makes a new array, so the in-place reverse does not touch the store's own. With
  // entries log 1, warn 2, error 3 and the first level choice, the rows are error 3, warn 2.
  const shown = useMemo(() => entries.filter(({ level }) => levels.has(level)).reverse(), [entries, levels]);

  // A closed log hands the list no rows, yet its count still tells how many match the filter. The
  // empty note depends on isLogOpen too, or closing the log would look like having no entries. The
  // list header is passed as an element: an inline component would be a new type on each render,
  // and its sections would remount and forget whether they were open.
  return (
    <PageFrame title={t('debugLog.title')} actions={<HeaderActions />} testID="debug-log-screen">
      <FlatList<DebugLogEntry>
        {...props}
        data={isLogOpen ? shown : []}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <LogRow entry={item} />}
        ListHeaderComponent={
          <View style={{ gap: 8 }}>
            <Statistics />
            <DebugSection title={t('debugLog.buildConfig')} isOpenAtFirst={false}>
              {getEnvDiagnostics().map((pair) => (
                <DiagRow key={pair.key} name={pair.key} value={pair.value} />
              ))}
            </DebugSection>
            <DebugSection title={t('debugLog.loginInfo')} isOpenAtFirst={false}>
              <LoginInfo />
            </DebugSection>
            <DebugSectionHeader
              title={t('debugLog.logs')}
              count={shown.length}
              isOpen={isLogOpen}
              onToggle={() => setIsLogOpen(!isLogOpen)}
            />
            {isLogOpen && <LevelFilter active={levels} onToggle={(level) => setLevels(toggled(levels, level))} />}
          </View>
        }
        ListEmptyComponent={isLogOpen ? <Text style={styles.note}>{t('debugLog.empty')}</Text> : null}
      />
    </PageFrame>
  );
}

function HeaderActions() {
  const { t } = useTranslation();
  const { text, danger } = useThemeColors();
  const { showToast } = useToast();
  const exportLogs = useExportDebugLogs(t('debugLog.shareFailed'));

  // Logs and statistics live in separate stores, so both are emptied here. The logged-in user and
  // the level filter stay as they are.
  function clear() {
    clearDebugLogs();
    clearStats();
    showToast({ variant: 'success', message: t('debugLog.cleared') });
  }

  return (
    <>
      <RoundIconButton
        accessibilityLabel={t('debugLog.download')}
        effect="acts"
        icon={<VelmarinIcon name={Icon.Download} size={24} color={text} />}
        onPress={() => void exportLogs()}
        testID="debug-log-export"
      />
      <RoundIconButton
        accessibilityLabel={t('debugLog.clear')}
        effect="acts"
        icon={<VelmarinIcon name={Icon.Delete} size={24} color={danger} />}
        onPress={clear}
        testID="debug-log-clear"
      />
    </>
  );
}

/**
 * One subscription serves three snapshots. They are read apart because an object built from all
 * three would be new on each read, which useSyncExternalStore takes for a change.
 */
function Statistics() {
  const { t } = useTranslation();
  const styles = useThemedStyles(createDebugLogStyles);
  const broadcasts = useSyncExternalStore(subscribeStats, getNatsStats);
  const calls = useSyncExternalStore(subscribeStats, getHttpStats);
  const events = useSyncExternalStore(subscribeStats, getAnalyticsStats);
  // The analytics badge adds up occurrences, not event names: two events counted 3 and 2 times
  // give 5. A sum of 0 shows no badge.
  return (
    <>
      <DebugSection title={t('debugLog.stats')}>
        <Text style={styles.heading}>{t('debugLog.natsStats')}</Text>
        <NatsStatsTable stats={broadcasts} />
        <Text style={[styles.heading, { marginTop: 8 }]}>{t('debugLog.httpStats')}</Text>
        <HttpStatsTable stats={calls} />
      </DebugSection>
      <DebugSection title={t('debugLog.analytics')} count={events.reduce((sum, { count }) => sum + count, 0)}>
        <AnalyticsStatsTable stats={events} />
      </DebugSection>
    </>
  );
}

/**
 * The user's details are wrapped in SentryMask because they are personal; the note for a missing
 * user returns before it and has nothing to mask.
 */
function LoginInfo() {
  const { t } = useTranslation();
  const styles = useThemedStyles(createDebugLogStyles);
  const user = useSyncExternalStore(subscribeDebugUser, getDebugUser);
  if (!user) return <Text style={styles.note}>{t('debugLog.notLoggedIn')}</Text>;
  return (
    <SentryMask>
      <DiagRow name={t('debugLog.email')} value={user.email} />
      <DiagRow name={t('debugLog.name')} value={user.name} />
      <DiagRow name={t('debugLog.username')} value={user.username} />
      <DiagRow name={t('debugLog.userId')} value={user.id} />
    </SentryMask>
  );
}

/**
 * The dash stands for each falsy value, so a 0 or an empty string looks the same as undefined.
 * Name and value share one line and are cut off at its end.
 */
function DiagRow({ name, value }: { name: string; value: string | number | undefined }) {
  const styles = useThemedStyles(createDebugLogStyles);
  return (
    <Text numberOfLines={1} style={styles.data}>
      <Text style={styles.muted}>{name}</Text>
      {`  ${value || '—'}`}
    </Text>
  );
}

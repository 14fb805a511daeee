/*
 * Turns the collected statistics into three tables: broadcasts, HTTP calls and analytics events.
 * Each table gets its records as a prop and leaves durations, ages and grouping to the statsFormat
 * helpers. The column styles are shared, so header cells and data cells line up by using the same
 * style names. Only the analytics rows hold state, namely whether their properties are unfolded.
 */
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { AMPLITUDE_API_KEY } from '../../../config';
import { useTranslation } from '../../../i18n/useTranslation';
import type { AnalyticsEventStat, BroadcastStat, HttpCallRecord } from '../../../telemetry/stats';
import {
  formatAnalyticsProperties,
  formatDuration,
  groupHttpStats,
  relativeTime,
} from '../../../telemetry/statsFormat';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { createDebugLogStyles } from './debugLogStyles';

/**
 * An event with up to this many properties shows them all and cannot be unfolded.
 */
const ANALYTICS_PROPS_PREVIEW = 4;
const NONE = '—';

/** How often each kind of broadcast arrived. */
export function NatsStatsTable({ stats }: { stats: readonly BroadcastStat[] }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createDebugLogStyles);
  // Without records the note takes the place of the whole table, column titles included.
  if (stats.length === 0) return <Text style={styles.note}>{t('debugLog.noStats')}</Text>;
  // The subject is the row's key, so it must occur once in the stats. An average interval that is
  // not above 0 is shown as the dash. The ages come from relativeTime during rendering, so they
  // move on only when the table renders again.
  return (
    <View>
      <View style={[styles.cells, styles.block]}>
        <Text style={[styles.heading, styles.first]}>{t('debugLog.natsSubject')}</Text>
        <Text style={[styles.heading, styles.count]}>{t('debugLog.natsCount')}</Text>
        <Text style={[styles.heading, styles.interval]}>{t('debugLog.natsAvgInterval')}</Text>
        <Text style={[styles.heading, styles.last]}>{t('debugLog.natsLast')}</Text>
      </View>
      {stats.map(({ subject, count, avgIntervalMs, lastTs }) => (
        <View key={subject} style={[styles.cells, styles.block]}>
          <Text numberOfLines={1} style={[styles.data, styles.first]}>
            {subject}
          </Text>
          <Text style={[styles.data, styles.count]}>{count}</Text>
          <Text style={[styles.data, styles.interval]}>{avgIntervalMs > 0 ? formatDuration(avgIntervalMs) : NONE}</Text>
          <Text style={[styles.data, styles.last, styles.muted]}>{relativeTime(lastTs)}</Text>
        </View>
      ))}
    </View>
  );
}

/** The latest calls of the service, the same ones together. */
export function HttpStatsTable({ stats }: { stats: readonly HttpCallRecord[] }) {
  const { t } = useTranslation();
  const { accent, danger, warningText, positive } = useThemeColors();
  const styles = useThemedStyles(createDebugLogStyles);
  // Grouping happens on each render, and the check for emptiness looks at the groups, not at the
  // raw records.
  const groups = groupHttpStats(stats);
  if (groups.length === 0) return <Text style={styles.note}>{t('debugLog.noHttpStats')}</Text>;

  // Status 0 has to be tested along with the server errors, since it would otherwise fall through
  // to the success colour. So 0 and 503 are shown as danger, 301 and 404 as warning, and 204 as
  // positive.
  const colorOf = (status: number) => {
    if (status === 0 || status >= 500) return danger;
    return status >= 300 ? warningText : positive;
  };
  // Method, status and address together form the key, so the same address answered with 200 and
  // with 500 takes two rows. A status of 0 prints as the dash. Spreading the address splits it by
  // code point, which keeps surrogate pairs whole when the zero-width spaces go in between.
  return groups.map(({ method, status, url, count, avgDurationMs }) => (
    <View key={`${method} ${status} ${url}`} style={styles.block}>
      <View style={{ flexDirection: 'row', gap: 6 }}>
        <Text style={[styles.data, { minWidth: 38, color: accent, fontWeight: 'bold' }]}>{method}</Text>
        <Text style={[styles.data, styles.muted, { flex: 1, textAlign: 'center' }]}>×{count}</Text>
        <Text style={[styles.data, { minWidth: 32, textAlign: 'right', color: colorOf(status), fontWeight: 'bold' }]}>
          {status || NONE}
        </Text>
        <Text style={[styles.data, styles.secondary, { minWidth: 48, textAlign: 'right' }]}>
          {formatDuration(avgDurationMs)}
        </Text>
      </View>
      {/* an address has no blanks: it may break after any character */}
      <Text style={[styles.data, styles.muted]}>{[...url].join('\u200b')}</Text>
    </View>
  ));
}

/** What was counted since the start, whether or not it is sent. */
export function AnalyticsStatsTable({ stats }: { stats: readonly AnalyticsEventStat[] }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createDebugLogStyles);
  // The note on disabled analytics and the note on missing events are independent, so both can
  // appear at once. Column titles are drawn only when there are rows beneath them.
  return (
    <View>
      {AMPLITUDE_API_KEY === '' && <Text style={styles.note}>{t('debugLog.analyticsDisabled')}</Text>}
      {stats.length === 0 ? (
        <Text style={styles.note}>{t('debugLog.noAnalyticsEvents')}</Text>
      ) : (
        <View style={[styles.cells, styles.block]}>
          <Text style={[styles.heading, styles.first]}>{t('debugLog.analyticsEvent')}</Text>
          <Text style={[styles.heading, styles.count]}>{t('debugLog.natsCount')}</Text>
          <Text style={[styles.heading, styles.last]}>{t('debugLog.natsLast')}</Text>
        </View>
      )}
      {stats.map((stat) => (
        <AnalyticsEventRow key={stat.name} stat={stat} />
      ))}
    </View>
  );
}

/**
 * One event with its count, its age and the properties of its latest occurrence. The row is keyed
 * by name, so it stays unfolded while its count goes up.
 */
function AnalyticsEventRow({ stat: { name, count, lastTs, lastProperties } }: { stat: AnalyticsEventStat }) {
  const { t } = useTranslation();
  const { accent } = useThemeColors();
  const styles = useThemedStyles(createDebugLogStyles);
  const [isOpen, setIsOpen] = useState(false);
  // An event without properties yields an empty list, so the row ends after its first line.
  const pairs = lastProperties ? formatAnalyticsProperties(lastProperties) : [];
  // Negative when there are fewer properties than the preview holds: 6 pairs give 2 hidden ones
  // and a "show more" line, 3 pairs give -1 and none.
  const hidden = pairs.length - ANALYTICS_PROPS_PREVIEW;
  const hasMore = hidden > 0;

  // The whole row is the button, but only if something is hidden; otherwise it is disabled and
  // gets no button role, so a screen reader does not offer a press that does nothing. Folded, each
  // property is cut to one line; unfolded, long values wrap in full.
  return (
    <Pressable
      accessibilityRole={hasMore ? 'button' : undefined}
      aria-expanded={hasMore ? isOpen : undefined}
      disabled={!hasMore}
      onPress={() => setIsOpen(!isOpen)}
      style={styles.block}
    >
      <View style={styles.cells}>
        <Text numberOfLines={1} style={[styles.data, styles.first]}>
          {name}
        </Text>
        <Text style={[styles.data, styles.count]}>{count}</Text>
        <Text style={[styles.data, styles.last, styles.muted]}>{relativeTime(lastTs)}</Text>
      </View>
      {(isOpen ? pairs : pairs.slice(0, ANALYTICS_PROPS_PREVIEW)).map(({ key, value }) => (
        <Text key={key} numberOfLines={isOpen ? undefined : 1} style={[styles.data, { paddingLeft: 12 }]}>
          <Text style={styles.muted}>{key}</Text>
          {`  ${value}`}
        </Text>
      ))}
      {hasMore && (
        <Text style={[styles.data, { paddingLeft: 12, color: accent, fontWeight: 'bold' }]}>
          {isOpen ? t('debugLog.analyticsShowLess') : t('debugLog.analyticsShowMore', { count: hidden })}
        </Text>
      )}
    </Pressable>
  );
}

import { memo } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { eventTime, eventTypeTitle } from '../../notifications/eventTexts';
import { skyhubSuccessVote } from '../../printer/model/normalizeSkyhub';
import { PrintCard, type PrintCardProps } from '../../prints/PrintCard';
import { usePrintVote, useResolvePrintVoteForRun } from '../../prints/usePrintVote';
import { isUnread, type SkyhubEvent } from '../../skyhub/events';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors } from '../../ui/theme/themeStore';

const EVENT_COLORS: Readonly<Record<string, 'danger' | 'positive' | 'warning' | undefined>> = {
  PRINT_ABORTED: 'danger',
  PRINT_ERROR: 'danger',
  PRINT_PAUSED: 'danger',
  PRINT_NOTIFICATION: 'danger',
  TAVO_HIVE_HARVEST_FAILED: 'danger',
  TAVO_HIVE_HARVEST_ABORTED: 'danger',
  PRINT_FINISHED: 'positive',
  TAVO_HIVE_HARVEST_FINISHED: 'positive',
  // the printer waits for an answer
  PRINT_RESOLUTION_REQUEST: 'warning',
  RESIN_LOW: 'warning',
};

interface NotificationItemProps {
  event: SkyhubEvent;
  onOpenPrint: (event: SkyhubEvent, printRunGuid: string) => void;
}

/** What happened to a print or a printer, as a card. */
export const NotificationItem = memo(function NotificationItem({ event, onOpenPrint }: NotificationItemProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const { id, printer, print_run: run } = event;
  const title = eventTypeTitle(event, t);
  const card = {
    timeBadgeText: eventTime(event, t),
    unread: isUnread(event),
    collapsedNameLines: 3,
    groupId: String(id),
    testID: 'notification-card',
  };
  if (!run && !printer) return <PrintCard {...card} name={title} />;

  const guid = run?.guid;
  const printCard: PrintCardProps = {
    ...card,
    name: run?.name || printer || t('notifications.unknownPrint'),
    statusDotColor: dotColor(event, colors),
    statusText: title,
    isStatusStrong: event.type !== undefined && event.type in EVENT_COLORS,
    thumbnailUri: run?.print_thumbnail?.thumbnail ?? run?.post_print_photo_url,
    materialName: run?.material_name,
    volumeMl: run?.volume_ml,
    onJobDetails: guid ? () => onOpenPrint(event, guid) : undefined,
  };
  const isOver = EVENT_COLORS[event.type ?? ''] === 'positive';
  return guid && isOver ? <VotableCard card={printCard} event={event} guid={guid} /> : <PrintCard {...printCard} />;
});

interface VotableCardProps {
  card: PrintCardProps;
  event: SkyhubEvent;
  guid: string;
}

/** The user says whether the finished print has succeeded, over the printer's link where there is one. */
function VotableCard({ card, event: { printer = '', print_run: run }, guid }: VotableCardProps) {
  const resolved = useResolvePrintVoteForRun(printer, guid);
  const { vote, setVote, isPending } = usePrintVote({
    serial: printer,
    printRunGuid: guid,
    source: resolved ? 'nats' : 'skyhub',
    serverVote: resolved?.serverVote ?? skyhubSuccessVote(run),
    resolveVote: resolved?.resolveVote,
  });
  return <PrintCard {...card} votable vote={vote} onVote={setVote} votePending={isPending || resolved === null} />;
}

function dotColor({ type = '' }: SkyhubEvent, colors: ThemeColors): string {
  return colors[EVENT_COLORS[type] ?? 'textSecondary'];
}

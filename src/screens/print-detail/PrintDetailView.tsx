import { type ReactNode, useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { StartBlockCard } from '../../printer/StartBlockCard';
import { StartJobButton } from '../../printer/StartJobButton';
import type { StartBlockMessage } from '../../printer/startBlockDisplay';
import { PrintVoteCard } from '../../prints/PrintVoteCard';
import { usePrintVote, type VoteBinding } from '../../prints/usePrintVote';
import { Icon } from '../../ui/Icon';
import { InlineMessage, type InlineMessageProps } from '../../ui/InlineMessage';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { RestingArea } from '../../ui/RestingArea';
import { ModelsSection } from './ModelsSection';
import { PrintActionButtons } from './PrintActionButtons';
import { isTerminalState, type PrintDetailData, type PrintDetailState } from './printDetailData';
import { PrintFactsCard } from './PrintFactsCard';

export interface PrintDetailViewProps {
  data: PrintDetailData;
  /** The print's pictures. */
  hero?: ReactNode;
  showUser?: boolean;
  showGroup?: boolean;
  /** Of a job that waits. */
  start?: { onStart: () => void; pending: boolean; disabled: boolean; block: StartBlockMessage | null };
  onAddToQueue?: () => void;
  onDeletePrint?: () => void;
  onRemoveFromQueue?: () => void;
  /** One of these three is on its way to the printer. */
  actionsPending?: boolean;
  /** Of a run that can be judged once it has succeeded. */
  vote: VoteBinding;
}

/** One print, whatever told of it. It offers only those actions that it is given. */
export function PrintDetailView({ data, hero, showUser, showGroup, ...actions }: PrintDetailViewProps) {
  const { t } = useTranslation();
  const { state } = data;
  const banner = bannerOf(state);
  // The picture is there before anybody could read what stands below it.
  const showsFacts = useDeferredValue(true, !hero);
  const block = state === 'queued' ? actions.start?.block : null;
  return (
    <PageFrame title={t(TITLES[state] ?? 'printDetail.title')} backTestID="print-detail-back">
      <PageContent testID="print-detail-screen">
        <View style={styles.blocks}>
          {hero}
          {showsFacts && (
            <>
              {banner && (
                <InlineMessage
                  type={banner.type}
                  icon={banner.icon}
                  title={t(banner.title)}
                  message={t(banner.message, { name: data.name })}
                  testID="print-detail-banner"
                />
              )}
              {block && <StartBlockCard {...block} />}
              <RestingArea
                of={`${state} ${block?.message} ${actions.onRemoveFromQueue !== undefined}`}
                style={styles.blocks}
              >
                <PrintFactsCard
                  data={data}
                  timelapseEnabled={isTerminalState(state) ? data.hasTimelapse : null}
                  showUser={showUser}
                  showGroup={showGroup}
                  topAction={topActionOf(state, actions)}
                  bottomAction={bottomActionOf(state, actions)}
                />
                <ModelsSection parts={data.parts} />
              </RestingArea>
            </>
          )}
        </View>
      </PageContent>
    </PageFrame>
  );
}

type Actions = Omit<PrintDetailViewProps, 'data' | 'hero' | 'showUser' | 'showGroup'>;

function topActionOf(state: PrintDetailState, { start, onAddToQueue, onDeletePrint, actionsPending }: Actions) {
  if (state === 'queued') {
    return (
      <StartJobButton
        onPress={start?.onStart}
        disabled={!start || start.disabled}
        pending={start?.pending}
        testID="print-detail-start-job"
      />
    );
  }
  if (!isTerminalState(state) || !(onAddToQueue || onDeletePrint)) return null;
  return (
    <PrintActionButtons
      onAddToQueue={onAddToQueue}
      onDelete={onDeletePrint}
      deleteTarget="print"
      pending={actionsPending}
    />
  );
}

function bottomActionOf(state: PrintDetailState, { onRemoveFromQueue, actionsPending, vote }: Actions) {
  if (state === 'queued' && onRemoveFromQueue) {
    return <PrintActionButtons onDelete={onRemoveFromQueue} pending={actionsPending} />;
  }
  return state === 'finished' && vote.printRunGuid ? <Vote binding={vote} /> : null;
}

function Vote({ binding }: { binding: VoteBinding }) {
  const { vote, setVote, isPending } = usePrintVote(binding);
  return <PrintVoteCard vote={vote} onVote={setVote} disabled={isPending} />;
}

const TITLES = {
  aborted: 'jobDetail.titleAborted',
  error: 'jobDetail.titleFailed',
  finished: 'jobDetail.titleSucceeded',
  paused: 'jobDetail.titlePaused',
} as const satisfies { [State in PrintDetailState]?: string } as { [State in PrintDetailState]?: TitleKey };

type TitleKey =
  'jobDetail.titleAborted' | 'jobDetail.titleFailed' | 'jobDetail.titleSucceeded' | 'jobDetail.titlePaused';

function bannerOf(state: PrintDetailState) {
  switch (state) {
    case 'aborted':
      return { ...FAILURE_BANNER, title: 'jobDetail.bannerAbortedTitle' } as const;
    case 'error':
      return { ...FAILURE_BANNER, title: 'jobDetail.bannerFailedTitle' } as const;
    case 'paused':
      return {
        type: 'notification',
        icon: Icon.ExclamationOctagon,
        title: 'jobDetail.bannerPausedTitle',
        message: 'jobDetail.bannerPausedDescription',
      } as const;
    default:
      return null;
  }
}

const FAILURE_BANNER = {
  type: 'error',
  icon: Icon.Warning,
  message: 'jobDetail.bannerDescription',
} as const satisfies Partial<InlineMessageProps>;

const styles = StyleSheet.create({ blocks: { gap: 12 } });

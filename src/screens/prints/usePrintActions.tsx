import Play from 'lucide-react-native/icons/play';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import type { ComponentType } from 'react';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { useIsFavorite } from '../../prints/favorites';
import type { PrintCardAction } from '../../prints/PrintCard';
import type { PrintCardRow } from '../../prints/printCardRow';
import { Icon, type IconGlyph, VelmarinIcon } from '../../ui/Icon';
import type { PendingConfirmation } from '../../ui/popup/PendingConfirmTray';
import type { PrintCommandName, PrintListCommands } from './usePrintListCommands';

export interface PrintActionsOptions {
  row: PrintCardRow;
  commands: PrintListCommands;
  /** Asks the user first. */
  stageConfirm: (confirmation: PendingConfirmation) => void;
}

const NONE: readonly PrintCommandName[] = [];

/** All that a card can offer; each list takes what fits it, in its order. */
export function usePrintActions({ row, commands, stageConfirm }: PrintActionsOptions) {
  const { t } = useTranslation();
  const running = useStore(commands.running, (all) => all[row.key] ?? NONE);
  const isFavorite = useIsFavorite(row.jobGuid);

  const ask = (type: PendingConfirmation['type'], operationName: string, confirmationText: string, run: Run) =>
    stageConfirm({ type, operationName, confirmationText, run });

  // a card that stays closed translates none of the labels
  return {
    start: {
      key: 'start',
      get label() {
        return t('queueSheet.startPrint');
      },
      renderIcon: lineIcon(Play),
      disabled: row.startBlock?.canStart === false || running.includes('start'),
      onPress: () => void commands.start(row, (t) => t('queueSheet.startFailed')),
    },
    reprint: {
      key: 'reprint',
      get label() {
        return t('queueSheet.reprint');
      },
      renderIcon: lineIcon(RotateCw),
      disabled: running.includes('start'),
      onPress: () =>
        ask('positive', t('confirmation.reprint'), t('confirmation.reprintMessage'), () =>
          commands.start(row, (t) => t('queueSheet.reprintFailed')),
        ),
    },
    duplicate: {
      key: 'duplicate',
      get label() {
        return t('queueSheet.duplicateJob');
      },
      renderIcon: glyph(Icon.Duplicate),
      disabled: running.includes('add'),
      onPress: () =>
        ask('positive', t('confirmation.duplicateJob'), t('confirmation.duplicateJobMessage'), () =>
          commands.addToQueue(row, (t) => t('queueSheet.duplicateJobFailed')),
        ),
    },
    addToQueue: {
      key: 'add-to-queue',
      get label() {
        return t('jobDetail.addToQueue');
      },
      renderIcon: glyph(Icon.Queue),
      disabled: running.includes('add'),
      onPress: () =>
        ask('positive', t('confirmation.addToQueue'), t('confirmation.addToQueueMessage'), () =>
          commands.addToQueue(row, (t) => t('queueSheet.addToQueueFailed')),
        ),
    },
    favorite: {
      key: 'favorite',
      get label() {
        return t(isFavorite ? 'queueSheet.removeFromFavorites' : 'queueSheet.addToFavorites');
      },
      renderIcon: glyph(isFavorite ? Icon.MinusCircle : Icon.Star),
      isToggle: true,
      onPress: () => commands.setFavorite(row, !isFavorite, (t) => t('queueSheet.favoriteFailed')),
    },
    remove: {
      key: 'remove',
      get label() {
        return t('jobDetail.deleteJob');
      },
      renderIcon: glyph(Icon.Delete),
      danger: true,
      disabled: running.includes('remove'),
      onPress: () =>
        ask('dangerous', t('confirmation.removeFromQueue'), t('confirmation.removeFromQueueMessage'), () =>
          commands.removeFromQueue(row, (t) => t('queueSheet.removeJobFailed')),
        ),
    },
    deletePrint: {
      key: 'delete',
      get label() {
        return t('queueSheet.deletePrint');
      },
      renderIcon: glyph(Icon.Delete),
      danger: true,
      disabled: running.includes('delete'),
      onPress: () =>
        ask('dangerous', t('confirmation.deletePrint'), t('confirmation.deletePrintMessage'), () =>
          commands.deletePrint(row, (t) => t('queueSheet.deletePrintFailed')),
        ),
    },
  } satisfies Record<string, PrintCardAction>;
}

type Run = PendingConfirmation['run'];

const glyph = (name: IconGlyph) => (color: string, size: number) => (
  <VelmarinIcon name={name} size={size} color={color} />
);

const lineIcon =
  (LineIcon: ComponentType<{ color: string; size: number; strokeWidth: number }>) => (color: string, size: number) => (
    <LineIcon color={color} size={size} strokeWidth={2} />
  );

import ThumbsDown from 'lucide-react-native/icons/thumbs-down';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';
import { useTranslation } from 'react-i18next';

import type { PrintSuccessVote } from '../printer/model/normalizedStatus';
import { ActionPairButton, ActionPairRow } from '../ui/ActionPair';
import { useThemeColors } from '../ui/theme/themeStore';

const iconLook = (color: string) => ({ size: 24, strokeWidth: 2, color });

export interface PrintVoteCardProps {
  /** Null until the user has judged the print. */
  vote: PrintSuccessVote | null;
  onVote: (vote: PrintSuccessVote) => void;
  disabled?: boolean;
}

/** Asks whether a print has succeeded. */
export function PrintVoteCard({ vote, onVote, disabled }: PrintVoteCardProps) {
  const { t } = useTranslation();
  const { positiveText, dangerText, iconMuted } = useThemeColors();
  return (
    <ActionPairRow>
      <ActionPairButton
        accessibilityLabel={t('printerView.voteSuccess')}
        accessibilitySelected={vote === 'SUCCESS'}
        disabled={disabled}
        onPress={() => onVote('SUCCESS')}
        testID="print-vote-success"
      >
        <ThumbsUp {...iconLook(vote === 'FAILURE' ? iconMuted : positiveText)} />
      </ActionPairButton>
      <ActionPairButton
        accessibilityLabel={t('printerView.voteFailure')}
        accessibilitySelected={vote === 'FAILURE'}
        disabled={disabled}
        onPress={() => onVote('FAILURE')}
        testID="print-vote-failure"
      >
        <ThumbsDown {...iconLook(vote === 'SUCCESS' ? iconMuted : dangerText)} />
      </ActionPairButton>
    </ActionPairRow>
  );
}

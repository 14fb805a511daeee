/*
 * Offers a thumb up and a thumb down for judging a print. The vote is not kept here: a press hands
 * the button's verdict to the caller, and the thumbs change only once the caller passes a new vote
 * back. PrintVoteButton can also be used alone, with its own icon size.
 */
import ThumbsDown from 'lucide-react-native/icons/thumbs-down';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';

import { useTranslation } from '../i18n/useTranslation';
import type { PrintSuccessVote } from '../printer/model/normalizedStatus';
import { ActionPairButton, ActionPairRow } from '../ui/ActionPair';
import { useThemeColors } from '../ui/theme/themeStore';

export interface PrintVoteCardProps {
  /** Null until the user has judged the print. */
  vote: PrintSuccessVote | null;
  /**
   * The press handler does not compare the verdict with the current vote, so be ready to receive
   * the same answer twice.
   */
  onVote: (vote: PrintSuccessVote) => void;
  disabled?: boolean;
}

/** Asks whether a print has succeeded. */
export function PrintVoteCard(props: PrintVoteCardProps) {
  return (
    <ActionPairRow>
      <PrintVoteButton {...props} verdict="SUCCESS" testID="print-vote-success" />
      <PrintVoteButton {...props} verdict="FAILURE" testID="print-vote-failure" />
    </ActionPairRow>
  );
}

interface PrintVoteButtonProps extends PrintVoteCardProps {
  verdict: PrintSuccessVote;
  iconSize?: number;
  testID: string;
}

/** One of the two answers. It pales when the other one was given. */
export function PrintVoteButton({ verdict, vote, onVote, disabled, iconSize = 24, testID }: PrintVoteButtonProps) {
  const { t } = useTranslation();
  const { positiveText, dangerText, iconMuted } = useThemeColors();
  const isGood = verdict === 'SUCCESS';
  const Thumb = isGood ? ThumbsUp : ThumbsDown;
  const ownColor = isGood ? positiveText : dangerText;
  // While the vote is null, both thumbs keep their own colour. After 'SUCCESS' the upper thumb
  // stays in positiveText and the other one turns to iconMuted.
  const look = { size: iconSize, strokeWidth: 2, color: vote === null || vote === verdict ? ownColor : iconMuted };
  return (
    <ActionPairButton
      accessibilityLabel={isGood ? t('printerView.voteSuccess') : t('printerView.voteFailure')}
      accessibilitySelected={vote === verdict}
      disabled={disabled}
      onPress={() => onVote(verdict)}
      testID={testID}
    >
      <Thumb {...look} />
    </ActionPairButton>
  );
}

/*
 * Draws a print or job as a card that unfolds to show its actions, a row for the job's details and
 * a voting element. `PrintCard` adds the gutter where there is a selection, `Card` decides whether
 * the card can open and what a press does, and `CardHeader` draws the name, the status and the
 * picture. Which card is open is kept by the group behind `usePrintCardExpanded`, so opening one
 * can close another.
 */
import { memo, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import type { PrintResult, PrintSuccessVote } from '../printer/model/normalizedStatus';
import { AnimatedChevron } from '../ui/AnimatedChevron';
import { Icon, VelmarinIcon } from '../ui/Icon';
import { fontScaleUpTo, isFontLarge, lineLimit } from '../ui/largeFont';
import type { ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../ui/theme/tokens';
import { Touchable } from '../ui/Touchable';
import { Unfolding } from '../ui/Unfolding';
import { useFormFactor } from '../ui/useFormFactor';
import { usePrintCardExpanded } from './PrintCardGroup';
import { PrintMeta, type PrintMetaProps } from './PrintMeta';
import { formatDurationMs, PrintPicture, type PrintPictures } from './PrintPicture';
import { PrintOutcomeTag, PrintResultTag } from './PrintResultTag';
import { type PrintCardSelection, SelectionGutter } from './SelectionGutter';

const ACTION_ICON_SIZE = 18;
/**
 * Both sizes have the ratio 3:2, so a picture is framed alike in either.
 */
const PICTURE = { width: 120, height: 80 };
/** Where a picture of full size would leave too little room for the name. */
const SMALL_PICTURE = { width: 96, height: 64 };

export interface PrintCardAction {
  key: string;
  label: string;
  /**
   * Is handed the colour of the label, so the icon follows the disabled and danger states without
   * knowing of them.
   */
  renderIcon: (color: string, size: number) => ReactElement;
  onPress: () => void;
  disabled?: boolean;
  danger?: boolean;
  /** A further press takes it back. */
  isToggle?: boolean;
}

export interface PrintCardProps extends PrintPictures, PrintMetaProps {
  name?: string;
  /**
   * Null and 0 both mean that no time is known, and leave the picture without a time.
   */
  estimatedMs?: number | null;
  result?: PrintResult | null;
  /** In place of the time that the print takes. */
  timeBadge?: ReactNode;
  /** With `statusText`, in place of the result. */
  statusDotColor?: string;
  /**
   * Needs `statusDotColor` beside it; alone it is ignored and the result is shown.
   */
  statusText?: string;
  isStatusStrong?: boolean;
  /** Place in a queue. */
  orderNumber?: number;
  /**
   * Puts a dot beside the card and changes what a screen reader says for the name.
   */
  unread?: boolean;
  actions?: readonly PrintCardAction[];
  onJobDetails?: () => void;
  /** What the user has said of the print's success; null where he has not yet. */
  vote?: PrintSuccessVote | null;
  /** Where he may say so, in the open card. */
  voting?: ReactNode;
  /**
   * Limits the name only in a closed card that can open; 1 if left out, and at least 2 on a narrow
   * screen.
   */
  collapsedNameLines?: number;
  /**
   * Its presence brings the gutter, and its `editing` decides whether a press selects the card or
   * opens it.
   */
  selection?: PrintCardSelection;
  /** Names the card in its `PrintCardGroup`. */
  groupId?: string;
  testID?: string;
}

/** A print or a job in a list. It opens in its place and shows what can be done with it. */
export function PrintCard({ selection, ...card }: PrintCardProps) {
  // The two branches differ in their root element, so React mounts the card anew when a selection
  // appears or goes. A list that passes a selection with `editing` false keeps the card mounted
  // between edits.
  if (!selection) return <Card {...card} />;
  return (
    <SelectionGutter selection={selection}>
      <Card {...card} selection={selection} />
    </SelectionGutter>
  );
}

/**
 * One shared list as the default, so that a card without actions does not get a new array on each
 * render.
 */
const NO_ACTIONS: readonly PrintCardAction[] = [];

function Card(props: PrintCardProps) {
  const { actions = NO_ACTIONS, onJobDetails, voting, unread } = props;
  const { selection, groupId, testID } = props;
  const styles = useThemedStyles(createStyles);
  // The group holds the open state under `groupId`. The same ID is the key of `Unfolding` below,
  // so a row that is reused for another print gets a fresh one.
  const [isOpen, toggle] = usePrintCardExpanded(groupId);
  const isEditing = selection?.editing ?? false;
  // A card with nothing to unfold gets a plain header that cannot be pressed and has no chevron,
  // and its name is shown in full.
  const isExpandable = actions.length > 0 || Boolean(onJobDetails) || Boolean(voting);
  // Editing closes the card only for display: `isOpen` stays true meanwhile, so the card is open
  // again once editing ends.
  const isExpanded = isOpen && isExpandable && !isEditing;
  const headerStyle = [styles.header, isFontLarge() && styles.stacked];
  // Built once and placed in one of three wrappers: a checkbox, a button that opens the card, or a
  // plain view. Editing is asked first, so a card with actions is a checkbox during that time,
  // too.
  const header = <CardHeader {...props} isEditing={isEditing} isExpandable={isExpandable} isExpanded={isExpanded} />;

  return (
    <View style={[styles.card, isExpanded && styles.expandedCard]} testID={testID}>
      {unread && <View pointerEvents="none" style={styles.unreadDot} />}
      {isEditing && selection ? (
        <Touchable
          accessibilityRole="checkbox"
          aria-checked={selection.selected}
          disabled={selection.disabled}
          onPress={selection.onToggle}
          style={headerStyle}
          testID={testID && `${testID}-header`}
        >
          {header}
        </Touchable>
      ) : isExpandable ? (
        <Touchable
          aria-expanded={isExpanded}
          onPress={toggle}
          style={headerStyle}
          testID={testID && `${testID}-header`}
        >
          {header}
        </Touchable>
      ) : (
        <View style={headerStyle}>{header}</View>
      )}
      <Unfolding key={groupId} isOpen={isExpanded}>
        <View style={styles.body}>
          {actions.length > 0 && <ActionList actions={actions} />}
          {onJobDetails && <JobDetailsRow onPress={onJobDetails} />}
          {voting}
        </View>
      </Unfolding>
    </View>
  );
}

interface CardHeaderProps extends PrintCardProps {
  isEditing: boolean;
  isExpandable: boolean;
  isExpanded: boolean;
}

function CardHeader(props: CardHeaderProps) {
  const { name, estimatedMs, timeBadge, orderNumber, collapsedNameLines = 1, vote } = props;
  const { isEditing, isExpandable, isExpanded, unread } = props;
  const { t } = useTranslation();
  // An empty name counts as missing, which `??` would not catch.
  const label = name || t('queueSheet.untitledJob');
  const { text } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const { isNarrow } = useFormFactor();
  const picture = isNarrow ? SMALL_PICTURE : PICTURE;
  // in one short line "Bracket left" and "Bracket right" would be the same
  const nameLines = isNarrow ? Math.max(2, collapsedNameLines) : collapsedNameLines;
  // Strictly null: undefined means that the card has no vote to ask for. The pill invites the user
  // to open the card, so it gives way while a press selects instead.
  const isUnvoted = vote === null && !isEditing;
  return (
    <>
      <View style={[styles.texts, isExpanded && styles.openTexts, isFontLarge() && styles.stackedTexts]}>
        <View style={[styles.nameRow, isUnvoted && styles.wrapping]}>
          {orderNumber !== undefined && (
            <View style={[styles.order, { minWidth: ORDER_SIZE * fontScaleUpTo(2) }]}>
              <Text style={styles.orderNumber}>{orderNumber}</Text>
            </View>
          )}
          <Text
            // the dot beside the card tells nothing to a screen reader
            accessibilityLabel={unread ? t('notifications.unreadLabel', { label }) : undefined}
            // what cannot be opened is read here or nowhere
            numberOfLines={isExpanded || !isExpandable || isEditing ? undefined : lineLimit(nameLines)}
            style={[styles.name, isUnvoted && styles.wholeName]}
          >
            {label}
          </Text>
          {isUnvoted ? (
            <View style={styles.votePill}>
              <Text style={styles.voteLabel}>{t('notifications.vote')}</Text>
              <AnimatedChevron expanded={isExpanded} color={text} />
            </View>
          ) : (
            isExpandable && <AnimatedChevron expanded={isExpanded} style={styles.chevron} />
          )}
        </View>
        <PrintMeta materialName={props.materialName} volumeMl={props.volumeMl} />
        <CardStatus {...props} />
      </View>
      <PrintPicture {...picturesOf(props)} {...picture} badge={timeBadge || formatDurationMs(estimatedMs)} />
    </>
  );
}

/**
 * Passing all the props on by a spread would hand `PrintPicture` the rest of the card's props as
 * well.
 */
const picturesOf = ({
  thumbnailUri,
  thumbnailReference,
  postPrintPhotoUri,
  postPrintPhotoReference,
}: PrintPictures): PrintPictures => ({ thumbnailUri, thumbnailReference, postPrintPhotoUri, postPrintPhotoReference });

function CardStatus({ statusDotColor, statusText, isStatusStrong, result }: CardHeaderProps) {
  // The status needs both its colour and its text. With `statusText` 'No colour', no dot colour
  // and the result 'aborted', the card reads 'Aborted'.
  if (!statusDotColor || !statusText) return <PrintResultTag result={result} />;
  return <PrintOutcomeTag color={statusDotColor} label={statusText} isStrong={isStatusStrong} />;
}

/**
 * The outer corners of the list are rounder than those between two actions. A single action is
 * first and last at once, so all four of its corners get the radius of 9.
 */
function ActionList({ actions }: { actions: readonly PrintCardAction[] }) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.actions}>
      {actions.map(({ key, label, renderIcon, onPress, disabled, danger, isToggle }, index) => {
        // Disabled outranks danger, so a dangerous action that cannot be used looks muted and not
        // red.
        const color = disabled ? colors.textMuted : danger ? colors.dangerText : colors.text;
        return (
          <Touchable
            key={key}
            effect={isToggle ? 'switches' : 'acts'}
            disabled={disabled}
            onPress={onPress}
            style={[
              styles.action,
              index === 0 && styles.firstAction,
              index === actions.length - 1 && styles.lastAction,
            ]}
            testID={`print-action-${key}`}
          >
            {renderIcon(color, ACTION_ICON_SIZE)}
            <Text style={[styles.actionLabel, { color }]}>{label}</Text>
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * The memo helps only while the caller passes the same `onPress`; a new function on each render
 * draws the row again.
 */
const JobDetailsRow = memo(function JobDetailsRow({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { iconMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable onPress={onPress} style={styles.details} testID="print-job-details">
      <Text style={styles.detailsLabel}>{t('jobsTab.jobDetails')}</Text>
      <VelmarinIcon name={Icon.ChevronRight} size={24} color={iconMuted} />
    </Touchable>
  );
});

/**
 * Also part of the unread dot's position: 3 + 36 puts its top at 39 and, with a height of 8, its
 * centre at 43. That is the middle of a picture 80 high that begins at 3.
 */
const PADDING = 3;
/**
 * The height of the number's line and, at the normal font size, the least width of its badge, so a
 * single digit sits in a square.
 */
const ORDER_SIZE = 20;

/**
 * A closed card has a border too, in the colour of the background, so opening it changes colours
 * and shifts nothing. The unread dot hangs in the side margin of 20: from -14 with a width of 8,
 * it ends 6 before the card.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      marginHorizontal: 20,
      marginTop: 8,
      borderWidth: 1,
      borderColor: colors.background,
      borderRadius: cornerRadius.l,
      backgroundColor: colors.background,
    },
    expandedCard: { borderColor: colors.border, backgroundColor: colors.s3 },
    unreadDot: {
      position: 'absolute',
      top: PADDING + 36,
      left: -14,
      width: 8,
      height: 8,
      borderRadius: 4,
      backgroundColor: colors.accent,
    },
    // the picture stands first, and a screen reader begins with the name
    header: {
      flexDirection: 'row-reverse',
      alignItems: 'flex-start',
      gap: 12,
      padding: PADDING,
      borderRadius: cornerRadius.l,
    },
    stacked: { flexDirection: 'column-reverse', alignItems: 'stretch', gap: 8 },
    texts: { flex: 1, minWidth: 0, gap: 2, paddingVertical: 4, paddingRight: 6, alignSelf: 'center' },
    // a long name begins level with the picture
    openTexts: { alignSelf: 'flex-start' },
    stackedTexts: { alignSelf: 'stretch', flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
    nameRow: { flexDirection: 'row', alignItems: 'flex-start', gap: 6 },
    // a name that finds no room beside the pill has the line for itself
    wrapping: { flexWrap: 'wrap', marginBottom: 2 },
    wholeName: { flexBasis: 'auto' },
    order: {
      alignItems: 'center',
      paddingHorizontal: 5,
      borderRadius: cornerRadius.xs,
      backgroundColor: colors.text,
    },
    orderNumber: { color: colors.background, fontFamily: fontFamily.bold, fontSize: 12, lineHeight: ORDER_SIZE },
    // a long word does not push the rest out of the card
    name: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 0,
      minWidth: 0,
      color: colors.text,
      fontFamily: fontFamily.medium,
      fontSize: 14,
      lineHeight: 20,
    },
    // takes the height of a line of the name
    chevron: { marginVertical: -2 },
    votePill: {
      flexDirection: 'row',
      alignItems: 'center',
      // higher than a line of the name, and yet it moves no other line
      marginVertical: -3,
      paddingLeft: 10,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.pill,
    },
    voteLabel: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 12, lineHeight: 18 },
    body: { gap: 8, padding: 8 },
    actions: {
      gap: 2,
      padding: 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.backgroundElevated,
    },
    action: {
      minHeight: 48,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      paddingHorizontal: 14,
      paddingVertical: 8,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: 4,
      backgroundColor: colors.s3,
    },
    firstAction: { borderTopLeftRadius: 9, borderTopRightRadius: 9 },
    lastAction: { borderBottomLeftRadius: 9, borderBottomRightRadius: 9 },
    actionLabel: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 20 },
    details: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 8,
      paddingLeft: 8,
    },
    detailsLabel: { flexShrink: 1, color: colors.textSecondary, fontFamily: fontFamily.medium, fontSize: 14 },
  });

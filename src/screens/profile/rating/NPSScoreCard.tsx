/*
 * Draws the survey's form: a score from 0 to 10, then reasons, a comment and a consent box once a
 * score exists. It holds no state. The answer comes in as a prop, each input reports just the
 * field it changes through onChange, and the owner merges that and renders the card again. The
 * slider and the dial are two interchangeable inputs with the same props, so the rest of the form
 * does not depend on which one is shown.
 */
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { formatInt } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { Checkbox } from '../../../ui/Checkbox';
import { DialogButton, DialogButtons } from '../../../ui/popup/DialogButton';
import { RangeSlider } from '../../../ui/RangeSlider';
import { SentryMask } from '../../../ui/SentryMask';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { NPS_REASONS, type NpsAnswer, type NpsReason } from './npsReasons';

export type ScoreInput = 'slider' | 'dial';

/**
 * The eleven scores 0 to 10; each value equals its index.
 */
const SCORES = Array.from({ length: 11 }, (_, score) => score);
/**
 * Splits the dial into 0 to 5 above and 6 to 10 below, six tiles and then five.
 */
const DIAL_ROWS = [SCORES.slice(0, 6), SCORES.slice(6)];
/**
 * Where the slider's thumb rests before a choice. It is a position only and does not count as a
 * score.
 */
const FIRST_POSITION = 5;

interface Props {
  type: ScoreInput;
  answer: NpsAnswer;
  /**
   * Gets only the changed fields; the receiver must merge them into the answer and not replace it.
   */
  onChange: (change: Partial<NpsAnswer>) => void;
  onSubmit: () => void;
  onClose: () => void;
  /** Absent in a build without such a form. */
  onOpenFeedback?: () => void;
}

/** The survey's questions. All but the first come once there is a score. */
export function NPSScoreCard({ type, answer, onChange, onSubmit, onClose, onOpenFeedback }: Props) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { score } = answer;
  const pick = (next: number) => onChange({ score: next });
  // The checks compare with null because 0 is a valid score: a plain truth test would hide the
  // details and the submit button from the unhappiest users. The close button is there from the
  // start, so the survey can be left without answering.
  return (
    <View style={styles.card}>
      <Text style={styles.question}>{t('nps.question')}</Text>
      {type === 'slider' ? <ScoreSlider score={score} onPick={pick} /> : <ScoreDial score={score} onPick={pick} />}
      {score !== null && <Details answer={answer} onChange={onChange} onOpenFeedback={onOpenFeedback} />}
      <DialogButtons>
        {score !== null && <DialogButton label={t('nps.submit')} onPress={onSubmit} testID="nps-submit-button" />}
        <DialogButton label={t('nps.close')} onPress={onClose} testID="nps-close-button" />
      </DialogButtons>
    </View>
  );
}

interface ScoreProps {
  score: number | null;
  onPick: (score: number) => void;
}

/**
 * Until a score is set, the thumb stands at 5 but no mark is highlighted, as null equals none of
 * them. The score is reported when the slide is complete, not during it, so the details do not
 * appear under a moving finger. The ruler is hidden from screen readers because the slider carries
 * the question as its own label.
 */
function ScoreSlider({ score, onPick }: ScoreProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  return (
    <View>
      <View aria-hidden style={styles.ruler}>
        {SCORES.map((mark) => (
          <Text key={mark} maxFontSizeMultiplier={1.2} style={[styles.mark, mark === score && styles.chosenMark]}>
            {formatInt(mark)}
          </Text>
        ))}
      </View>
      <RangeSlider
        min={0}
        max={10}
        value={score ?? FIRST_POSITION}
        onSlidingComplete={onPick}
        accessibilityLabel={t('nps.question')}
        testID="nps-slider"
      />
    </View>
  );
}

/**
 * The tiles act as radio buttons within one labelled group, so a screen reader presents them as a
 * single choice. Each row is keyed by its first score, 0 or 6.
 */
function ScoreDial({ score, onPick }: ScoreProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  return (
    <View accessibilityRole="radiogroup" aria-label={t('nps.question')} style={styles.dial}>
      {DIAL_ROWS.map((row) => (
        <View key={row[0]} style={styles.dialRow}>
          {row.map((value) => (
            <ScoreTile key={value} value={value} selected={value === score} onPress={onPick} />
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * The tile is 36 by 40, and hitSlop widens the touch area to 44 by 44. The 4 on either side use up
 * the gap of 8 between neighbours exactly, so a larger slop or a smaller gap would make touch
 * areas overlap.
 */
function ScoreTile({ value, selected, onPress }: { value: number; selected: boolean; onPress: (v: number) => void }) {
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityLabel={formatInt(value)}
      aria-checked={selected}
      aria-selected={selected}
      hitSlop={{ top: 2, bottom: 2, left: 4, right: 4 }}
      onPress={() => onPress(value)}
      style={[styles.tile, selected && styles.inverted]}
      testID={`nps-score-${value}`}
    >
      <Text maxFontSizeMultiplier={1.3} style={[styles.tileText, selected && styles.invertedText]}>
        {formatInt(value)}
      </Text>
    </Touchable>
  );
}

/**
 * Mounted only while there is a score. Since its inputs read everything from the answer,
 * unmounting loses nothing that was entered.
 */
function Details({ answer, onChange, onOpenFeedback }: Pick<Props, 'answer' | 'onChange' | 'onOpenFeedback'>) {
  const { t } = useTranslation();
  const { textMuted, accent } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const { reasons, comment, consent } = answer;

  function toggle(reason: NpsReason) {
    // Leaving the reason out also tells whether it was picked: the list gets shorter only if it
    // was there. From design and ease_of_use, toggling design leaves ease_of_use; toggling it
    // again gives ease_of_use, design. Reasons are thus kept in the order of picking and without
    // duplicates, and the answer's own array is not modified.
    const others = reasons.filter((picked) => picked !== reason);
    onChange({ reasons: others.length < reasons.length ? others : [...reasons, reason] });
  }

  // The comment field is masked because users may type anything into it. Its text is passed on
  // exactly as typed, blanks included, since trimming a controlled field here would swallow the
  // space before the next word. On the consent row the outer Touchable takes the press and has the
  // checkbox role, while the inner Checkbox is given only the state to show.
  return (
    <>
      <View style={styles.divider} />
      <Text style={styles.heading}>{t('nps.reasonPrompt')}</Text>
      <View style={styles.chips}>
        {NPS_REASONS.map(({ id, label }) => {
          // One flag drives the look and the announced state, so the two cannot drift apart.
          const isPicked = reasons.includes(id);
          return (
            <Touchable
              key={id}
              accessibilityRole="checkbox"
              accessibilityLabel={t(label)}
              aria-checked={isPicked}
              onPress={() => toggle(id)}
              style={[styles.chip, isPicked && styles.inverted]}
              testID={`nps-reason-${id}`}
            >
              <Text style={[styles.chipText, isPicked && styles.invertedText]}>{t(label)}</Text>
            </Touchable>
          );
        })}
      </View>
      <Text style={styles.heading}>{t('nps.commentPrompt')}</Text>
      <SentryMask>
        <TextInput
          multiline
          accessibilityLabel={t('nps.commentPrompt')}
          placeholder={t('nps.commentPlaceholder')}
          placeholderTextColor={textMuted}
          selectionColor={accent}
          value={comment}
          onChangeText={(text) => onChange({ comment: text })}
          style={styles.comment}
          testID="nps-comment-input"
        />
      </SentryMask>
      <Touchable
        accessibilityRole="checkbox"
        accessibilityLabel={t('nps.consent')}
        aria-checked={consent}
        onPress={() => onChange({ consent: !consent })}
        style={styles.consent}
        testID="nps-consent-checkbox"
      >
        <Checkbox checked={consent} />
        <Text style={styles.consentText}>{t('nps.consent')}</Text>
      </Touchable>
      {onOpenFeedback && (
        <Touchable
          accessibilityRole="link"
          accessibilityLabel={t('nps.furtherFeedback')}
          onPress={onOpenFeedback}
          style={styles.link}
          testID="nps-feedback-link"
        >
          <Text style={styles.linkText}>{t('nps.furtherFeedback')}</Text>
        </Touchable>
      )}
    </>
  );
}

/**
 * The inverted pair swaps text and background colour for a chosen tile or chip. It sets the border
 * colour as well because chips have a border, and it must come after the base style in the array
 * to win. The chips, the consent row and the link keep a minimum height of 44 for the finger,
 * whereas the tiles reach that through hitSlop. The ruler's marks have a fixed width of 22, which
 * is why their font scaling is capped where they are drawn.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: { gap: 16 },
    question: {
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 16,
      lineHeight: 24,
      textAlign: 'center',
    },
    ruler: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 4, paddingBottom: 4 },
    mark: { width: 22, color: colors.textMuted, fontFamily: fontFamily.medium, fontSize: 14, textAlign: 'center' },
    chosenMark: { color: colors.text, fontFamily: fontFamily.bold },
    dial: { gap: 8 },
    dialRow: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
    tile: {
      width: 36,
      height: 40,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: cornerRadius.m,
      backgroundColor: colors.s4,
    },
    tileText: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 16 },
    inverted: { backgroundColor: colors.text, borderColor: colors.text },
    invertedText: { color: colors.background },
    divider: { height: 1, backgroundColor: colors.border },
    heading: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 20 },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
    chip: {
      minHeight: 44,
      justifyContent: 'center',
      paddingHorizontal: 14,
      paddingVertical: 8,
      borderRadius: 22,
      borderWidth: 1,
      borderColor: colors.s6,
    },
    chipText: { color: colors.text, fontFamily: fontFamily.regular, fontSize: 14 },
    comment: {
      minHeight: 96,
      padding: 12,
      color: colors.text,
      fontFamily: fontFamily.regular,
      fontSize: 16,
      textAlignVertical: 'top',
      borderRadius: cornerRadius.inner,
      borderWidth: 1,
      borderColor: colors.s6,
    },
    consent: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
    consentText: { flex: 1, color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 20 },
    link: { minHeight: 44, justifyContent: 'center', alignSelf: 'center' },
    linkText: { color: colors.accent, fontFamily: fontFamily.medium, fontSize: 14, textDecorationLine: 'underline' },
  });

/*
 * Shows a bordered card with an icon and title, then an optional message and optional buttons. The
 * type picks the default icon and, through `inlineMessageColors`, the colours of the card; it is
 * handed on to `InlineMessageActions`, which looks up its own colours from the same source.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Icon, type IconGlyph, VelmarinIcon } from './Icon';
import { InlineMessageActions, type InlineMessageAction } from './InlineMessageActions';
import { inlineMessageColors, type InlineMessageType } from './inlineMessageColors';
import { LINE_MAX_FONT_SCALE } from './largeFont';
import { SECTION_HEADING } from './sectionHeading';
import { useThemeColors } from './theme/themeStore';
import { cornerRadius, fontFamily } from './theme/tokens';

/**
 * The `Record` type makes the compiler ask for an icon here whenever a message type is added.
 */
const DEFAULT_ICONS: Record<InlineMessageType, IconGlyph> = {
  notification: Icon.Notification,
  error: Icon.Printers,
  subtle: Icon.Printer,
};

export interface InlineMessageProps {
  type: InlineMessageType;
  title: string;
  message?: string;
  actions?: readonly InlineMessageAction[];
  /** In place of the type's own. */
  icon?: IconGlyph;
  testID?: string;
}

/** A banner card inside a screen's content, about a state that needs attention. */
export function InlineMessage({ type, title, message, actions, icon, testID }: InlineMessageProps) {
  const { surface, border, foreground } = inlineMessageColors(type, useThemeColors());
  // An empty list of actions is treated like none, so no empty track is drawn under the text. The
  // font limit stands after the `SECTION_HEADING` spread and so wins over one in there.
  return (
    <View style={[styles.card, { backgroundColor: surface, borderColor: border }]} testID={testID}>
      <View style={styles.titleRow}>
        <VelmarinIcon name={icon ?? DEFAULT_ICONS[type]} size={16} color={foreground} />
        <Text
          {...SECTION_HEADING}
          // in capitals its longest words fill the line of a small phone
          maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
          style={[styles.title, { color: foreground }]}
        >
          {title}
        </Text>
      </View>
      {message ? <Text style={[styles.message, { color: foreground }]}>{message}</Text> : null}
      {actions?.length ? <InlineMessageActions type={type} actions={actions} /> : null}
    </View>
  );
}

/**
 * `flex: 1` gives the title the rest of the row, so a long one wraps beside the icon.
 */
const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderWidth: 1, borderRadius: cornerRadius.xl },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, fontFamily: fontFamily.medium, fontSize: 14, textTransform: 'uppercase' },
  message: { fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21 },
});

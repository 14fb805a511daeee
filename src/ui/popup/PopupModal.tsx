import { BlurView } from 'expo-blur';
import { useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import { ScrollView, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { moveFocus } from '../../platform/moveFocus';
import { VelmarinIcon, type IconGlyph } from '../Icon';
import { POINTER_ONLY } from '../pointerOnly';
import { useIsDark, useThemeColors } from '../theme/themeStore';
import { Touchable } from '../Touchable';
import { useKeyboardHeight } from '../useKeyboardHeight';
import { ModalWindow } from './ModalWindow';
import { usePopupStyles } from './popupStyles';

export interface PopupHandle {
  present: () => void;
  close: () => void;
  dismiss: () => void;
}

interface PopupContent {
  /** The headline, by which screen readers also call the popup. */
  title: string;
  titleColor?: string;
  icon?: IconGlyph;
  iconColor?: string;
  message?: string;
  /** Whether a tap beside the card closes the popup, and a link that the user opens. The back button always does. */
  dismissable?: boolean;
  cardStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export interface PopupModalProps extends PopupContent {
  modalRef?: Ref<PopupHandle>;
  /** When given, the popup shows exactly while this is true, and closing only asks the owner through `onClose`. */
  visible?: boolean;
  /** Runs each time the user or the handle closes the popup. */
  onClose?: () => void;
}

/** The app's dialog: a card in the middle of the screen, above everything else. */
export function PopupModal({ modalRef, visible, onClose, ...content }: PopupModalProps) {
  const [presented, setPresented] = useState(false);
  const shown = visible ?? presented;
  const [wasShown, setWasShown] = useState(shown);
  if (shown && !wasShown) setWasShown(true);
  const closing = useRef(false);

  function close() {
    // an owner may call close again from its onClose
    if (closing.current) {
      return;
    }
    closing.current = true;
    try {
      setPresented(false);
      onClose?.();
    } finally {
      closing.current = false;
    }
  }

  useImperativeHandle(modalRef, () => ({
    present: () => setPresented(visible === undefined),
    close,
    dismiss: close,
  }));

  // Most popups of a screen never open, and until then they must not cost it anything.
  return wasShown ? <PopupWindow {...content} shown={shown} close={close} /> : null;
}

interface PopupWindowProps extends PopupContent {
  shown: boolean;
  close: () => void;
}

function PopupWindow({
  shown,
  close,
  title,
  titleColor,
  icon,
  iconColor,
  message,
  dismissable = true,
  cardStyle,
  children,
}: PopupWindowProps) {
  const keyboardHeight = useKeyboardHeight(shown);
  const headline = useRef<Text>(null);
  const colors = useThemeColors();
  const isDark = useIsDark();
  const popupStyles = usePopupStyles();
  return (
    <ModalWindow
      visible={shown}
      label={title}
      onRequestClose={close}
      linksWait={!dismissable}
      // not to the first button, which a key pressed too early would answer
      onShow={() => headline.current && moveFocus(headline.current)}
    >
      <BlurView style={StyleSheet.absoluteFill} intensity={isDark ? 24 : 20} tint={isDark ? 'dark' : 'light'} />
      <Touchable
        // the back button and the card's own buttons serve those who cannot see the backdrop
        {...POINTER_ONLY}
        testID="popup-backdrop"
        onPress={dismissable ? close : undefined}
        pressedOpacity={1}
        style={[StyleSheet.absoluteFill, styles.backdrop, { backgroundColor: colors.modalScrim }]}
      />
      <View pointerEvents="box-none" style={[styles.centre, { paddingBottom: keyboardHeight }]}>
        <View style={[popupStyles.card, styles.card, cardStyle]}>
          <ScrollView
            bounces={false}
            keyboardShouldPersistTaps="handled"
            style={styles.content}
            contentContainerStyle={{ gap: StyleSheet.flatten([popupStyles.card, cardStyle]).gap }}
          >
            <View style={popupStyles.header}>
              {icon && <VelmarinIcon name={icon} size={24} color={iconColor} />}
              <Text
                ref={headline}
                accessibilityRole="header"
                style={[popupStyles.title, titleColor ? { color: titleColor } : null]}
              >
                {title}
              </Text>
            </View>
            {message ? <Text style={popupStyles.message}>{message}</Text> : null}
            {children}
          </ScrollView>
        </View>
      </View>
    </ModalWindow>
  );
}

const styles = StyleSheet.create({
  backdrop: { cursor: 'auto' },
  centre: { flex: 1, justifyContent: 'center', alignItems: 'center', paddingHorizontal: 20 },
  // texts in a large font can need more height than the window has: the card then scrolls
  card: { maxHeight: '100%', maxWidth: 480 },
  content: { flexGrow: 0, flexShrink: 1 },
});

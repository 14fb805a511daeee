import { BlurView } from 'expo-blur';
import { useEffect, useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import { Keyboard, Modal, Pressable, ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { moveFocus } from '../../platform/moveFocus';
import { POINTER_ONLY } from '../pointerOnly';
import { usePopupStyles } from './popupStyles';
import { useIsDark, useThemeColors } from '../theme/themeStore';

export interface PopupHandle {
  present: () => void;
  close: () => void;
  dismiss: () => void;
}

export interface PopupModalProps {
  modalRef?: Ref<PopupHandle>;
  /** When given, the popup shows exactly while this is true, and closing only asks the owner through `onClose`. */
  visible?: boolean;
  /** Runs each time the user or the handle closes the popup. */
  onClose?: () => void;
  /** Whether a tap beside the card closes the popup. The back button always does. */
  dismissable?: boolean;
  cardStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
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

interface PopupWindowProps extends Pick<PopupModalProps, 'dismissable' | 'cardStyle' | 'children'> {
  shown: boolean;
  close: () => void;
}

function PopupWindow({ shown, close, dismissable = true, cardStyle, children }: PopupWindowProps) {
  const keyboardHeight = useKeyboardHeight(shown);
  const card = useRef<View>(null);
  const colors = useThemeColors();
  const isDark = useIsDark();
  const popupStyles = usePopupStyles();
  return (
    <Modal
      transparent
      visible={shown}
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={close}
      // not to the first button, which a key pressed too early would answer
      onShow={() => card.current && moveFocus(card.current)}
    >
      <GestureHandlerRootView style={styles.window}>
        <BlurView style={StyleSheet.absoluteFill} intensity={isDark ? 24 : 20} tint={isDark ? 'dark' : 'light'} />
        <Pressable
          // the back button and the card's own buttons serve those who cannot see the backdrop
          {...POINTER_ONLY}
          testID="popup-backdrop"
          onPress={dismissable ? close : undefined}
          style={[StyleSheet.absoluteFill, styles.backdrop, { backgroundColor: colors.modalScrim }]}
        />
        <View pointerEvents="box-none" style={[styles.centre, { paddingBottom: keyboardHeight }]}>
          <View ref={card} style={[popupStyles.card, styles.card, cardStyle]}>
            <ScrollView
              bounces={false}
              keyboardShouldPersistTaps="handled"
              style={styles.content}
              contentContainerStyle={{ gap: StyleSheet.flatten([popupStyles.card, cardStyle]).gap }}
            >
              {children}
            </ScrollView>
          </View>
        </View>
      </GestureHandlerRootView>
    </Modal>
  );
}

function useKeyboardHeight(active: boolean): number {
  const [height, setHeight] = useState(0);

  useEffect(() => {
    if (!active) {
      return undefined;
    }
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', (event) => setHeight(event.endCoordinates.height)),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => {
      subscriptions.forEach((subscription) => subscription.remove());
      setHeight(0);
    };
  }, [active]);

  return height;
}

const styles = StyleSheet.create({
  window: { flex: 1 },
  backdrop: { cursor: 'auto' },
  centre: { flex: 1, justifyContent: 'center', alignItems: 'center', paddingHorizontal: 20 },
  // texts in a large font can need more height than the window has: the card then scrolls
  card: { maxHeight: '100%', maxWidth: 480 },
  content: { flexGrow: 0, flexShrink: 1 },
});

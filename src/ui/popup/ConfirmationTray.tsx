import { useImperativeHandle, useRef, useState, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';

import { Icon, VelmarinIcon } from '../Icon';
import { lineLimit } from '../largeFont';
import { DialogButton, DialogButtons } from './DialogButton';
import { PopupModal, type PopupHandle } from './PopupModal';
import { usePopupStyles } from './popupStyles';
import { useThemeColors } from '../theme/themeStore';

export type ConfirmationType = 'dangerous' | 'warning' | 'positive';

export interface ConfirmationTrayProps {
  sheetRef?: Ref<PopupHandle>;
  /** When given, the tray shows exactly while this is true. */
  visible?: boolean;
  type: ConfirmationType;
  operationName: string;
  confirmationText: string;
  /** Runs when the user says yes. The tray then stays busy until its owner hides it. */
  onConfirm: () => void;
  /** Runs whenever the tray closes. */
  onClose: () => void;
  /** What the question is about. While the tray is up, a new subject is a new question, with working buttons. */
  subject?: unknown;
}

/** Asks before an operation that the user might regret. */
export function ConfirmationTray({
  sheetRef,
  visible,
  type,
  operationName,
  confirmationText,
  onConfirm,
  onClose,
  subject,
}: ConfirmationTrayProps) {
  const popup = useRef<PopupHandle>(null);
  const [busy, setBusy] = useState(false);
  const [asked, setAsked] = useState({ visible, subject });

  if (asked.visible !== visible || asked.subject !== subject) {
    setAsked({ visible, subject });
    if (visible) {
      setBusy(false);
    }
  }

  useImperativeHandle(sheetRef, () => ({
    present: () => {
      setBusy(false);
      popup.current?.present();
    },
    close: () => popup.current?.close(),
    dismiss: () => popup.current?.close(),
  }));

  return (
    <PopupModal modalRef={popup} visible={visible} onClose={onClose}>
      <Question
        type={type}
        operationName={operationName}
        confirmationText={confirmationText}
        busy={busy}
        onConfirm={() => {
          setBusy(true);
          onConfirm();
        }}
        onCancel={() => popup.current?.close()}
      />
    </PopupModal>
  );
}

interface QuestionProps extends Pick<ConfirmationTrayProps, 'type' | 'operationName' | 'confirmationText'> {
  busy: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

function Question({ type, operationName, confirmationText, busy, onConfirm, onCancel }: QuestionProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = usePopupStyles();
  const tone = toneColour(type);
  return (
    <>
      <View style={styles.header}>
        <VelmarinIcon name={Icon.InfoCircle} size={24} color={colors[tone]} />
        <Text accessibilityRole="header" numberOfLines={lineLimit(2)} style={[styles.title, { color: colors[tone] }]}>
          {operationName}
        </Text>
      </View>
      {confirmationText ? <Text style={styles.message}>{confirmationText}</Text> : null}
      <DialogButtons>
        <DialogButton label={t('confirmation.yes')} loading={busy} onPress={onConfirm} testID="confirmation-confirm" />
        <DialogButton
          label={t('confirmation.cancel')}
          disabled={busy}
          onPress={onCancel}
          testID="confirmation-cancel"
        />
      </DialogButtons>
    </>
  );
}

function toneColour(type: ConfirmationType) {
  switch (type) {
    case 'dangerous':
      return 'dangerText';
    case 'warning':
      return 'warningText';
    default:
      return 'positiveText';
  }
}

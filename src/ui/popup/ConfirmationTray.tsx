import { useRef, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../Icon';
import { DialogButton, DialogButtons } from './DialogButton';
import { PopupModal, type PopupHandle } from './PopupModal';
import { useThemeColors } from '../theme/themeStore';

export type ConfirmationType = 'dangerous' | 'warning' | 'positive';

interface ConfirmationTrayProps {
  /** The tray shows exactly while this is true. */
  visible: boolean;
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
  visible,
  type,
  operationName,
  confirmationText,
  onConfirm,
  onClose,
  subject,
}: ConfirmationTrayProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const popup = useRef<PopupHandle>(null);
  const [busy, setBusy] = useState(false);
  const [asked, setAsked] = useState({ visible, subject });

  if (asked.visible !== visible || asked.subject !== subject) {
    setAsked({ visible, subject });
    if (visible) {
      setBusy(false);
    }
  }

  const tone = colors[toneColour(type)];

  function confirm() {
    setBusy(true);
    onConfirm();
  }

  return (
    <PopupModal
      modalRef={popup}
      visible={visible}
      title={operationName}
      titleColor={tone}
      icon={Icon.InfoCircle}
      iconColor={tone}
      message={confirmationText}
      onClose={onClose}
    >
      <DialogButtons>
        <DialogButton label={t('confirmation.yes')} loading={busy} onPress={confirm} testID="confirmation-confirm" />
        <DialogButton
          label={t('confirmation.cancel')}
          disabled={busy}
          onPress={() => popup.current?.close()}
          testID="confirmation-cancel"
        />
      </DialogButtons>
    </PopupModal>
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

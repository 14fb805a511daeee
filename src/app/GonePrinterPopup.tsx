import { useState } from 'react';

import { useTranslation } from '../i18n/useTranslation';
import { useGonePrinter } from '../printer/choice/useGonePrinter';
import { Icon } from '../ui/Icon';
import { DialogButton, DialogButtons } from '../ui/popup/DialogButton';
import { PopupModal } from '../ui/popup/PopupModal';
import { useThemeColors } from '../ui/theme/themeStore';

/** Another printer stands in the place of one that is gone, with the same buttons: the user has to know. */
export function GonePrinterPopup() {
  const { t } = useTranslation();
  const { warningText } = useThemeColors();
  const { gone, haveRead } = useGonePrinter();
  // keeps the name in place while the popup fades out
  const [name, setName] = useState('');
  if (gone !== null && gone !== name) setName(gone);
  return (
    <PopupModal
      visible={gone !== null}
      title={t('manage.printerGone', { name })}
      icon={Icon.InfoCircle}
      iconColor={warningText}
      dismissable={false}
      onClose={haveRead}
    >
      <DialogButtons>
        <DialogButton label={t('manage.printerGoneRead')} onPress={haveRead} testID="printer-gone-read" />
      </DialogButtons>
    </PopupModal>
  );
}

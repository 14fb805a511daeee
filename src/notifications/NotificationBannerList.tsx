import type { NormalizedNotificationEvent } from '../printer/model/normalizedStatus';
import { usePrinterLink } from '../realtime/commands/usePrinterLink';
import { NotificationBanner } from './NotificationBanner';

interface Props {
  notifications: readonly NormalizedNotificationEvent[] | undefined;
  /** The printer takes no commands now. */
  disabled?: boolean;
}

/** Shows the first of the printer's open events; the others wait for their turn. */
export function NotificationBannerList({ notifications, disabled }: Props) {
  const natsSerial = usePrinterLink()?.natsSerial ?? '';
  const [first] = notifications ?? [];
  // Two printers can raise events of the same key. A question asked for one is never answered to the other.
  return first ? (
    <NotificationBanner key={`${natsSerial}:${first.key}`} notification={first} disabled={disabled} />
  ) : null;
}

import { NotificationsView } from './NotificationsView';

interface NotificationsPaneProps {
  /** The current printer. */
  serial: string;
  onScreen: boolean;
  /** Nobody has looked at it yet. */
  deferred: boolean;
  /** How much of its top and bottom lies under the floating bars. */
  insets: { top: number; bottom: number };
}

/** What happened while the user was away, beside the printer. */
export function NotificationsPane({ serial, onScreen, deferred, insets }: NotificationsPaneProps) {
  return <NotificationsView serial={serial} onScreen={onScreen} deferred={deferred} insets={insets} />;
}

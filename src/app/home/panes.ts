import { useIsFocused } from '@react-navigation/native';
import type { TFunction } from 'i18next';
import type { ComponentType } from 'react';

import { useUnreadEventCount } from '../../skyhub/events';
import { useMyGroupInvites } from '../../skyhub/invites';
import type { Drawer } from '../../ui/pager/drawer';
import { Icon, type IconGlyph } from '../../ui/Icon';

/** What every pane of the home screen is given; it takes what it needs. */
export interface HomePaneProps {
  /** The current printer. With another one the pane starts anew. */
  serial: string;
  /** The user looks at it. */
  onScreen: boolean;
  /** He has not seen it yet: what it would load can wait. */
  deferred: boolean;
  /** How much of its top and bottom lies under the floating bars. */
  insets: { top: number; bottom: number };
  /** While the user edits a list, the tabs make room for a bar of the pane. */
  editing: boolean;
  onEditingChange: (isEditing: boolean) => void;
}

interface HomePane {
  /** Also its name in analytics. */
  key: 'jobs' | 'printer' | 'notifications';
  icon: IconGlyph;
  label: (t: TFunction) => string;
  /** How many things wait for the user there. */
  useCount?: () => number;
  getComponent: () => ComponentType<HomePaneProps>;
}

/** From left to right. The tabs and the swipe between panes begin with the second one. */
export const PANES: readonly HomePane[] = [
  {
    key: 'jobs',
    icon: Icon.Queue,
    label: (t) => t('jobsTab.title'),
    getComponent: () =>
      (require('../../screens/prints/JobsPane') as typeof import('../../screens/prints/JobsPane')).JobsPane,
  },
  {
    key: 'printer',
    icon: Icon.Printers,
    label: (t) => t('printDetail.printer'),
    getComponent: () =>
      (require('../../screens/printer/PrinterViewPage') as typeof import('../../screens/printer/PrinterViewPage'))
        .PrinterViewPage,
  },
  {
    key: 'notifications',
    icon: Icon.Notification,
    label: (t) => t('notifications.title'),
    useCount: useNewsCount,
    getComponent: () =>
      (
        require('../../screens/notifications/NotificationsView') as typeof import('../../screens/notifications/NotificationsView')
      ).NotificationsView,
  },
];

function useNewsCount(): number {
  const { data: invites = [] } = useMyGroupInvites();
  return useUnreadEventCount({ isSeen: useIsFocused() }) + invites.length;
}

export interface HomeDrawerProps {
  drawer: Drawer;
  /** Shows that printer, and closes the drawer. */
  onSelect: (serial: string) => void;
}

/** What comes in from the left edge. */
export const DRAWER: { getComponent: () => ComponentType<HomeDrawerProps> } = {
  getComponent: () =>
    (require('../../screens/printers/PrintersDrawer') as typeof import('../../screens/printers/PrintersDrawer'))
      .PrintersDrawer,
};

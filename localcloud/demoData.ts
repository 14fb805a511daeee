import type { Account } from './accounts';
import type { CloudGroup } from './skyhub/groups';
import type { CloudInvite } from './skyhub/invites';

export const SERIALS = {
  cielo: 'CIEL-Heron',
  cieloMax: 'CIMX-Otter',
  nook: 'WREN-Robin',
  brio: 'BRIO-Yak',
  offline: 'CIEL-Vole',
} as const;

/** The guest's own. It is a special edition like the Nook that he shares with the demo user, in another colour. */
export const GUEST_NOOK = 'WREN-Swift';

/** Printers that run and belong to nobody yet, by the code that they show. */
export const PAIRABLE = {
  H4WK: 'CIEL-Hawk',
  WREN: 'WREN-Wren',
  BR10: 'BRIO-Ibex',
} as const;

export const DEMO_SIGN_IN = { username: 'demo', password: 'demo-demo' };

/** Works for the maker, and gets to see how the app is doing. */
export const INTERNAL_SIGN_IN = { username: 'insider', password: 'insider-insider' };

/** Has as many printers as the control function `farm` gives him. */
export const FARM_SIGN_IN = { username: 'farmer', password: 'farmer-farmer' };

export const demoAccounts = (): Account[] => [
  {
    id: 1,
    ...DEMO_SIGN_IN,
    email: 'demo@example.com',
    firstName: 'Dana',
    lastName: 'Moore',
    printers: Object.values(SERIALS),
  },
  {
    id: 2,
    username: 'guest',
    password: 'guest-guest',
    email: 'guest@example.com',
    firstName: 'Gus',
    lastName: 'Estrada',
    printers: [SERIALS.cieloMax, SERIALS.nook, GUEST_NOOK],
  },
  {
    id: 3,
    username: 'newcomer',
    password: 'newcomer',
    email: 'newcomer@example.com',
    firstName: 'Nele',
    lastName: 'Comers',
    printers: [],
  },
  {
    id: 4,
    username: 'solo',
    password: 'solo-solo',
    email: 'solo@example.com',
    firstName: 'Sol',
    lastName: 'Lonsdale',
    printers: [SERIALS.cieloMax],
  },
  {
    id: 6,
    ...INTERNAL_SIGN_IN,
    email: 'ida@maker.example',
    firstName: 'Ida',
    lastName: 'Innes',
    printers: [SERIALS.cielo],
  },
  {
    id: 5,
    ...FARM_SIGN_IN,
    email: 'farmer@example.com',
    firstName: 'Farah',
    lastName: 'Fields',
    printers: [],
  },
];

export const demoGroups = (): CloudGroup[] => [
  {
    id: '1',
    name: 'Workshop',
    printers: [SERIALS.cieloMax, SERIALS.nook],
    memberships: [
      { user_id: 1, is_admin: true },
      { user_id: 2, is_admin: false },
    ],
  },
  // the service numbers its older groups
  {
    id: 2,
    name: 'Lab',
    printers: [SERIALS.brio, SERIALS.offline],
    memberships: [{ user_id: 1, is_admin: true }],
  },
  {
    id: '3',
    name: 'Night shift',
    printers: [SERIALS.nook],
    memberships: [
      { user_id: 1, is_admin: false },
      { user_id: 2, is_admin: true },
    ],
  },
];

/** Gus may see the printers of the lab. */
export const demoInvites = (): CloudInvite[] => [{ id: 1, account: 2, group: 2 }];

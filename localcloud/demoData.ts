import type { Account } from './accounts';
import type { CloudEvent } from './skyhub/events';
import type { CloudGroup } from './skyhub/groups';

export const SERIALS = {
  cielo: 'CIEL-Heron',
  cieloMax: 'CIMX-Otter',
  nook: 'WREN-Robin',
  brio: 'BRIO-Yak',
  offline: 'CIEL-Vole',
} as const;

/** Printers that run and belong to nobody yet, by the code that they show. */
export const PAIRABLE = {
  H4WK: 'CIEL-Hawk',
  WREN: 'WREN-Wren',
  BR10: 'BRIO-Ibex',
} as const;

export const DEMO_SIGN_IN = { username: 'demo', password: 'demo-demo' };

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
    printers: [SERIALS.cieloMax, SERIALS.nook],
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

const MINUTE_MS = 60_000;

export function demoEvents(now: number): CloudEvent[] {
  const event = (id: number, minutesAgo: number, fields: Partial<CloudEvent>): CloudEvent => ({
    id,
    type: 'PRINT_NOTIFICATION',
    was_read: minutesAgo > 600,
    created_at: new Date(now - minutesAgo * MINUTE_MS).toISOString(),
    printer: null,
    message: '',
    resolution_type: null,
    print_run: null,
    ...fields,
  });
  const run = (name: string, volume: number) => ({
    guid: `run-${name.toLowerCase().replace(/\W+/g, '-')}`,
    name,
    material_name: 'Grey V5',
    volume_ml: volume,
    print_thumbnail: null,
    post_print_photo_url: null,
    print_run_success: null,
  });
  return [
    event(106, 25, { type: 'PRINT_START', printer: SERIALS.cielo, print_run: run('Gearbox housing', 84.2) }),
    event(105, 48, { type: 'RESIN_LOW', printer: SERIALS.nook, message: 'Resin is running low' }),
    event(104, 190, { type: 'PRINT_FINISHED', printer: SERIALS.cieloMax, print_run: run('Lamp shade', 212.5) }),
    event(103, 610, {
      type: 'PRINT_RESOLUTION_REQUEST',
      printer: SERIALS.brio,
      resolution_type: 'CARTRIDGE_EMPTY',
      print_run: run('Dental model 14', 31),
    }),
    event(102, 1500, { type: 'PRINT_ABORTED', printer: SERIALS.cielo, print_run: run('Bracket left', 12.8) }),
    event(101, 3000, { type: 'PRINT_FINISHED', printer: SERIALS.nook, print_run: run('Chess set', 45) }),
  ];
}

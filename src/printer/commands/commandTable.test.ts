/*
 * Checks each entry of the command table against the simulated printer, without any network. A
 * machine is put into a scene, its broadcasts are read into the form the app stores, and the
 * request built from them is carried out directly on the machine. hasEffect must then turn from
 * false to true. The second group lets prints end by themselves, where nothing remains for the
 * command to do.
 */
import { create, type DescMessage } from '@bufbuild/protobuf';

import { contentsOf } from '../../../localcloud/printers/broadcasts';
import { commandsOf } from '../../../localcloud/printers/commands';
import { saidByHabit } from '../../../localcloud/printers/habits';
import { createMachine, endPrint, type Machine } from '../../../localcloud/printers/machine';
import { printedBefore, setScene, type SceneName } from '../../../localcloud/printers/scenes';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { BROADCAST_UPDATES, type StoredBroadcastKey } from '../../realtime/broadcasts/broadcastUpdates';
import { createNatsDataStore, type NatsBroadcastFields } from '../../realtime/broadcasts/dataStore';
import { broadcastsFor, requestsFor } from '../../realtime/services/modelServices';
import { COMMANDS, type CommandEntry, type CommandName, type CommandVariable } from './commandTable';

/** What the printer broadcasts, as the app keeps it. */
function heardOf(machine: Machine): NatsBroadcastFields {
  // Passes the contents through the machine's habits first, since printers may differ in what they
  // still say about an ended print.
  const contents: Record<string, Record<string, unknown> | undefined> = saidByHabit(machine, contentsOf(machine));
  const updates = Object.entries(broadcastsFor('tavocielo').broadcastMeta).map(([key, { schema }]) => {
    const read = BROADCAST_UPDATES[key as StoredBroadcastKey]?.read as ((message: unknown) => object) | undefined;
    // A broadcast that has no reader or no contents adds nothing, so its fields keep the values of
    // an empty store.
    return read && contents[key] ? read(create(schema as DescMessage, contents[key])) : {};
  });
  return Object.assign({}, createNatsDataStore().getState(), ...updates);
}

/**
 * Maps over every command name, so a command added to the table does not compile here until it has
 * a case.
 */
type Cases = { [Name in CommandName]: [scene: SceneName, variable: (machine: Machine) => CommandVariable<Name>] };

const guidOfPrint = ({ print }: Machine) => print!.guid;
const guidOfItem = ({ queue }: Machine) => queue[0]!.guid;
const run = ({ history: [print] }: Machine) => ({ jobGuid: print!.jobGuid, printGuid: print!.guid });

/**
 * Each scene has to be one in which the effect is not yet visible, because the test first expects
 * hasEffect to be false. For "set-favorite", for instance, the job must not be a favourite
 * already.
 */
const CASES: Cases = {
  pause: ['printing', guidOfPrint],
  resume: ['paused', guidOfPrint],
  abort: ['printing', guidOfPrint],
  'start-job': ['readyWithQueue', ({ queue }) => ({ jobGuid: queue[0]!.jobGuid })],
  'add-to-queue': ['readyWithQueue', ({ queue }) => queue[0]!.jobGuid],
  'remove-from-queue': ['readyWithQueue', guidOfItem],
  'delete-from-history': ['ready', run],
  'set-favorite': ['ready', () => ({ jobGuid: 'gear', isFavorite: true })],
  'resolve-vote': ['ready', (machine) => ({ ...run(machine), success: false })],
  'confirm-build-platform': ['needsConfirmation', () => true],
  'confirm-tank-mixer': ['tankMixerMissing', () => true],
  'launch-firmware-update': ['updateOffered', () => undefined],
  'check-firmware-update': ['ready', () => undefined],
  'resolve-notification': [
    'resolutionRequest',
    ({ resolutionRequests: [asked] }) => ({ key: asked!.notificationEvent!.id, resolution: Resolution.CONTINUE }),
  ],
  'dismiss-warning': [
    'printingWithWarning',
    ({ warnings: [warning] }) => ({ key: warning!.notificationEvent!.id, resolution: Resolution.OK }),
  ],
};

test.each(Object.keys(CASES) as CommandName[])(
  'the printer does what "%s" asks, and its broadcasts show it',
  (name) => {
    const machine = createMachine({ serial: 'A', alias: 'A', machineTypeId: 'CIEL-1-0', model: 'tavocielo' });
    printedBefore(machine, ['rings', 'rook']);
    const [scene, variableOf] = CASES[name];
    setScene(machine, scene);
    const { request, hasEffect } = COMMANDS[name] as unknown as CommandEntry<unknown>;
    const variable = variableOf(machine);
    // Taken before the command runs, because the command changes the machine itself. hasEffect
    // gets it as its third argument to compare against.
    const before = heardOf(machine);
    expect(hasEffect(before, variable, before)).toBe(false);

    const asked = request(variable, before);
    const command = commandsOf(machine, () => {})[asked.name as 'requestPausePrint']!;
    command(create(requestsFor('tavocielo')[asked.name]!.request, asked.fields) as Parameters<typeof command>[0]);

    expect(hasEffect(heardOf(machine), variable, before)).toBe(true);
    // An empty store also names no print, queue entry or warning, yet knowing nothing must not
    // pass for the command's effect.
    expect(hasEffect(createNatsDataStore().getState(), variable, before)).toBe(false);
  },
);

// Makes six cases, each command with a printer that drops the ended print and with one that keeps
// naming it. The middle word only completes the test's title.
test.each(
  (['pause', 'resume', 'abort'] as const).flatMap((name) => [
    [name, 'no more', false] as const,
    [name, 'still', true] as const,
  ]),
)(
  'nothing is left to "%s" when the print has ended by itself, and the printer %s names it',
  (name, _names, keepsPrint) => {
    const machine = createMachine({ serial: 'A', alias: 'A', machineTypeId: 'CIEL-1-0', model: 'tavocielo' });
    machine.habits = { keepsPrint };
    setScene(machine, CASES[name][0]);
    const printGuid = guidOfPrint(machine);
    const before = heardOf(machine);
    endPrint(machine, PrintStatusType.FINISHED);
    // The print is over in both cases, so the command counts as fulfilled and the user need not be
    // told of a failure.
    expect(COMMANDS[name].hasEffect(heardOf(machine), printGuid, before)).toBe(true);
  },
);

/*
 * Builds a list of demo printers whose names, models and states follow from their position alone,
 * so the same count gives the same choice of these each time. Each machine is created, given an
 * earlier print and then put into its scene.
 */
import type { DevlaneModelId } from '../../src/realtime/services/subjects';
import { createMachine, type Machine } from './machine';
import { printedBefore, type SceneName, setScene } from './scenes';

const NAMES = 'Adler Biber Crane Dingo Egret Finch Gecko Heron Ibis Jackal Koala Lynx Marten Newt Osprey'.split(' ');
/**
 * The repeated entry is a weight: two of every five places go to it.
 */
const KINDS: { prefix: string; machineTypeId: string; model: DevlaneModelId | null }[] = [
  { prefix: 'CIEL', machineTypeId: 'CIEL-1-0', model: 'tavocielo' },
  { prefix: 'CIMX', machineTypeId: 'CIMX-1-0', model: 'tavocielo' },
  { prefix: 'CIEL', machineTypeId: 'CIEL-1-0', model: 'tavocielo' },
  { prefix: 'WREN', machineTypeId: 'WREN-1-1', model: 'tavonook' },
  { prefix: 'BRIO', machineTypeId: 'BRIO-1-0', model: null },
];
const SCENES: SceneName[] = ['printing', 'ready', 'printing', 'finished', 'paused', 'printing', 'notReady', 'error'];

/** The printers of a farm, of all models and in all states, such as "Heron 12" with the serial CIEL-Heron-12. */
export function farmMachines(count: number): Machine[] {
  return Array.from({ length: count }, (_, index) => {
    // Counts the rounds through the fifteen names: index 22 is the eighth name in round 2, "Heron
    // 2".
    const number = Math.floor(index / NAMES.length) + 1;
    // Fifteen is a multiple of five, so without adding the round a name would get the same kind in
    // every round.
    const { prefix, ...kind } = KINDS[(index + number) % KINDS.length]!;
    const name = NAMES[index % NAMES.length]!;
    const machine = createMachine({ ...kind, serial: `${prefix}-${name}-${number}`, alias: `${name} ${number}` });
    printedBefore(machine, ['rings']);
    setScene(machine, SCENES[index % SCENES.length]!);
    return machine;
  });
}

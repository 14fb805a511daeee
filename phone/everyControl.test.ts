import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import type { SceneName } from '../localcloud/printers/scenes';
import { journey, signIn } from './journey';
import type { Control, Phone } from './phone';

/** `PHONE_SCENES="failed updating"` tries these states of the printer instead. */
const SCENES = (process.env.PHONE_SCENES ?? 'printing').split(' ') as SceneName[];
/** A control that leads now here, now there must not be tried for ever. */
const MAX_USES = 12;
const BACK = 'back';

/** The rows of a list count as one control. */
const kindOf = ({ name, use }: Control) => `${name.replace(/[\da-f-]{8,}|\d{2,}/g, '#').slice(0, 40)} ${use}`;

/** Remembers what each control has led to, and finds the nearest one that nobody has used yet. */
function createMap() {
  const exits = new Map<string, string[]>();
  const leadsTo = new Map<string, string>();
  const uses = new Map<string, number>();

  return {
    uses,
    enter(kinds: string[]): string {
      const screen = kinds.toSorted().join('\n');
      exits.set(screen, [...kinds, `${BACK} from ${screen}`]);
      return screen;
    },
    learn(kind: string, screen: string) {
      leadsTo.set(kind, screen);
      uses.set(kind, (uses.get(kind) ?? 0) + 1);
    },
    /** The first step on the way there, or undefined when there is nothing new in reach. */
    next(here: string): string | undefined {
      const firstSteps = new Map<string, string | undefined>([[here, undefined]]);
      for (const [screen, firstStep] of firstSteps) {
        for (const kind of exits.get(screen)!) if (!uses.has(kind)) return firstStep ?? kind;
        for (const kind of exits.get(screen)!) {
          const to = leadsTo.get(kind)!;
          if (uses.get(kind)! < MAX_USES && !firstSteps.has(to)) firstSteps.set(to, firstStep ?? kind);
        }
      }
      return undefined;
    },
  };
}

/** Gives the number of different controls. */
async function useEverything(phone: Phone): Promise<number> {
  const map = createMap();
  let countAtStart = 0;
  for (let last: string | undefined; ;) {
    await phone.settle();
    const controls = new Map(phone.controls().map((control) => [kindOf(control), control]));
    const here = map.enter([...controls.keys()]);
    if (last) map.learn(last, here);
    last = map.next(here);
    const isKnown = map.uses.has(last ?? '');
    if (process.env.PHONE_LOG) console.log(`[finger] ${last}`);

    const control = controls.get(last ?? '');
    if (control) {
      // on the way to something new the screen reader is quicker
      const use = control.use === 'press' && isKnown ? 'activate' : control.use;
      const isGone = () => phone.controls().every(({ tag }) => tag !== control.tag);
      await phone.until(`Nobody can use ${last}`, () => phone.use({ ...control, use }, 'words') || isGone());
    } else if (last) {
      phone.back();
      await phone.settle();
      phone.setInFront(true); // the last "back" leaves the app
    } else if (phone.has('username-input')) {
      await signIn(phone);
      await phone.see('printer-name');
    } else if (map.uses.size > countAtStart) {
      countAtStart = map.uses.size;
      phone.restart();
    } else {
      return [...map.uses.keys()].filter((kind) => !kind.startsWith(BACK)).length;
    }
  }
}

for (const scene of SCENES) {
  journey(`uses everything that a finger can reach: ${scene}`, async (phone, { control }) => {
    control.printerScene({ serial: SERIALS.cielo, scene });
    await signIn(phone);
    await phone.see('printer-name');
    const count = await useEverything(phone);
    assert.ok(count > 50, `only ${count} controls`);
  });
}

/*
 * Plays PrinterTurns against a clock moved by hand and checks who is asked when. Each character of
 * the strings is the serial of one printer. After a choice those with a place answer, stay silent
 * or are lost, and the choice is repeated until there is no more news; the tests then compare the
 * times at which a place was gained.
 */
import { PrinterTurns, REST_MS, TURN_MS } from './printerTurns';

/** Printers and a clock; whoever is able to answers as soon as it has a place. */
function startTurns({ visible = '', hidden = '', shared = '', silent = '', lost = '' }, cap = 5) {
  const turns = new PrinterTurns(cap);
  let now = 1000;
  const asked = new Map<string, number[]>();
  let listening = '';

  function choose() {
    const before = listening;
    listening = turns.choose({ visible: [...visible], hidden: [...hidden], shared: [...shared] }, now).join('');
    for (const serial of listening)
      if (!before.includes(serial)) asked.set(serial, [...(asked.get(serial) ?? []), now]);
    let isNews = false;
    for (const serial of listening) {
      if (lost.includes(serial) && !turns.isLost(serial)) {
        turns.lose(serial, now);
        isNews = true;
      } else if (!silent.includes(serial) && !lost.includes(serial)) {
        // hear() stands first, so that it is called even when there is news already.
        isNews = turns.hear(serial, true, now) || isNews;
      }
    }
    if (isNews) choose();
  }
  choose();
  return {
    turns,
    listening: () => [...listening].sort().join(''),
    asked: (serial: string) => asked.get(serial)?.map((at) => at - 1000) ?? [],
    pass(ms: number) {
      for (const end = now + ms; now < end; choose()) now += 1000;
    },
  };
}

it('asks everybody at once, and nobody again who has kept his place', () => {
  const { asked, pass, listening } = startTurns({ visible: 'abc', hidden: 'x' });
  pass(10 * REST_MS);
  expect([...'abcx'].map(asked)).toEqual([[0], [0], [0], [0]]);
  expect(listening()).toBe('abcx');
});

it('asks a row without a place again as soon as its news is old, and not sooner', () => {
  const { asked, pass } = startTurns({ visible: 'abcdefg' });
  pass(4 * REST_MS);
  // the lower ones share what is left
  expect([...'abc'].map(asked)).toEqual([[0], [0], [0]]);
  // At 0 s f and g take over from d and e, which come back at 30 s and, after f and g at 60 s,
  // again at 90 s. The longest gap of d is thus 60 s.
  for (const serial of 'defg') {
    const gaps = asked(serial).map((at, index, all) => at - (all[index - 1] ?? at));
    expect(Math.max(...gaps)).toBeLessThanOrEqual(2 * REST_MS);
    expect(asked(serial).length).toBeGreaterThan(1);
  }
});

it('asks all that a filter hides in one place, and comes round although some say nothing', () => {
  const hidden = 'ghijklmnopqrstuvwxyz';
  const { asked, pass, listening } = startTurns({ visible: 'abcd', hidden, silent: 'hp' });
  // h and p each hold the place for ten seconds, so the first round ends at 20 s and the second at
  // 60 s.
  pass(REST_MS + 5 * TURN_MS);
  expect(listening()).toMatch(/^abcd/);
  for (const serial of hidden) expect(asked(serial).length).toBeGreaterThan(1);
});

it('lets the lost take turns in one place, also while others are due', () => {
  const { asked, pass, turns } = startTurns({ visible: 'abcd', hidden: 'ghijklmnop', lost: 'hip' });
  pass(REST_MS);
  expect([...'hip'].map((serial) => turns.isLost(serial))).toEqual([true, true, true]);
  // Three lost printers with ten seconds each come round every 30 s.
  pass(6 * TURN_MS);
  for (const serial of 'hip') expect(asked(serial).length).toBeGreaterThan(2);
  for (const serial of 'gjklmno') expect(asked(serial).length).toBeGreaterThan(2);
});

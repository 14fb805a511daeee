import { setSessionGateState } from '../../session/sessionGate';
import { redeemRegistrationCode } from '../../skyhub/registrationCodes';
import { pairPrinter } from './pairPrinter';

jest.mock('../../skyhub/registrationCodes', () => ({ redeemRegistrationCode: jest.fn() }));
const service = jest.mocked(redeemRegistrationCode);

beforeEach(() => {
  service.mockClear();
  jest.useFakeTimers();
  service.mockImplementation(async (code) => {
    await new Promise((resolve) => setTimeout(resolve, 15_000));
    return `serial of ${code}`;
  });
});
afterEach(() => jest.useRealTimers());

test('the code that is typed again while a slow service has it is redeemed once, and another one after it', async () => {
  const answers = [pairPrinter('AB12'), pairPrinter('AB12'), pairPrinter('CD34')];
  await jest.advanceTimersByTimeAsync(10_000);
  expect(service.mock.calls).toEqual([['AB12']]);
  await jest.advanceTimersByTimeAsync(30_000);
  const serials = (await Promise.all(answers)).map(({ serial }) => serial);
  expect(serials).toEqual(['serial of AB12', 'serial of AB12', 'serial of CD34']);
  expect(service.mock.calls).toEqual([['AB12'], ['CD34']]);
});

test('a code that still waits when its user has gone is not redeemed for the next one', async () => {
  const answers = Promise.allSettled([pairPrinter('AB12'), pairPrinter('CD34')]);
  await jest.advanceTimersByTimeAsync(1000);
  setSessionGateState('inactive');
  setSessionGateState('active');
  const next = pairPrinter('EF56');
  await jest.advanceTimersByTimeAsync(40_000);
  expect((await answers).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  await expect(next).resolves.toMatchObject({ serial: 'serial of EF56' });
  expect(service.mock.calls.flat()).not.toContain('CD34');
});

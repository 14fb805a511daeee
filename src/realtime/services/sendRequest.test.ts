/*
 * Sends one request through a test broker to a test printer and checks that the debug trace shows
 * its ordinary fields but not its password, while the printer still receives the password in full.
 */
import { ReplyConnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_connect_network_pb';
import { RequestConnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/request_connect_network_pb';
import { ask, sendRequest } from './sendRequest';
import { setServiceApiDebugLogging } from './serviceApiDebug';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';

jest.setTimeout(20_000); // a busy machine starts brokers slowly

/**
 * Hides Jest's global `test` in this module, so the case below is declared with `it`.
 */
let test: TestBroker;
let printer: TestPrinter;

beforeAll(async () => {
  test = await startTestBroker();
  printer = await test.startPrinter('tavocielo', 'ab_12');
});

afterAll(() => test.close());

it('traces requests without their secrets', async () => {
  const trace = jest.spyOn(console, 'debug').mockImplementation(() => {});
  const passwords: string[] = [];
  await printer.answer('network.request.connect', RequestConnectNetworkSchema, ReplyConnectNetworkSchema, (request) => {
    passwords.push(request.password);
    return {};
  });
  const connection = await test.connect();

  setServiceApiDebugLogging(true);
  const network = { networkPath: '/wifi/home', password: 'open sesame' };
  // The serial is written differently from the ab_12 the printer was started with, so an answer
  // comes only if both lead to the same subject.
  await sendRequest(connection, 'tavocielo', 'AB-12', ask('requestConnectNetwork', network));
  setServiceApiDebugLogging(false);

  const shown = trace.mock.calls.flat().map((value) => JSON.stringify(value));
  expect(passwords).toEqual(['open sesame']);
  expect(shown.join()).toContain('/wifi/home');
  expect(shown.join()).not.toContain('sesame');
  trace.mockRestore();
});

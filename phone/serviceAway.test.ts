import { journey, signIn } from './journey';

journey('shows what was known at one start after another while the service fails', async (phone, { control }) => {
  await signIn(phone);
  await phone.see('printer-name', 'Heron');
  const isStored = () => phone.stored('queryCache')?.includes('Heron') === true;
  await phone.until('The printers are not stored', isStored);
  control.failCalls({ match: '/skyhub/', status: 503, count: Infinity });
  for (let start = 0; start < 2; start += 1) {
    const before = phone.stored('queryCache');
    phone.restart();
    await phone.see('printer-name', 'Heron');
    await phone.until('The failed refresh is not stored', () => phone.stored('queryCache') !== before);
  }
  await phone.until('The printers were forgotten', isStored);
});

journey('says at the start that there is no network, and is live again once there is one', async (phone) => {
  await signIn(phone);
  await phone.see('printer-status', 'Printing');
  await phone.until('The printers are not stored', () => phone.stored('queryCache')?.includes('Heron') === true);
  phone.setOnline(false);
  phone.restart();
  await phone.see('printer-status', 'No connection');
  phone.setOnline(true);
  await phone.see('printer-status', 'Printing');
});

journey('stays signed in when only half of a refusal has come', async (phone, { control }) => {
  await signIn(phone);
  await phone.see('printer-name', 'Heron');
  control.revokeTokens({ kind: 'access' });
  control.failCalls({ match: '/token/refresh/', status: 401, cutAfter: 10, count: Infinity });
  phone.restart();
  await phone.until('The refresh has not failed', () => /keeping session: HttpError: No reply/.test(phone.log.join()));
  // a refresh that succeeds while the app ends would use up its token
  await phone.settle();
  phone.restart();
  control.clearFaults();
  const isRefreshed = () => control.calls().some(({ path, status }) => path.includes('/refresh/') && status === 200);
  await phone.until('The session is not refreshed', isRefreshed);
  await phone.see('printer-name', 'Heron');
});

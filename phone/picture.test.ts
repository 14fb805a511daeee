import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

journey('shows pictures, checked by the digest of the phone, also after one broke off', async (phone, { control }) => {
  control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  await signIn(phone);
  await phone.see('hero-picture');
  const isStored = () => [...phone.files.values()].some((bytes) => bytes && bytes.length > 10_000);
  await phone.until('The picture has not arrived', isStored);
  assert.doesNotMatch(phone.log.join('\n'), /SHA-256/);

  control.failCalls({ match: '/pictures/rook.png', cutAfter: 1000, count: 2 });
  phone.openLink(`velmarin-mobile://print?source=skyhub&printRunGuid=print-${SERIALS.brio}-3`);
  await phone.press('hero-media-retry');
  await phone.seeGone('hero-media-failed');
  await phone.seeGone('hero-media-loading');
  await phone.see('hero-build-view');
});

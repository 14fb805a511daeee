import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

journey('shows the picture of a print, checked by the digest of the phone', async (phone, { control }) => {
  control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  await signIn(phone);
  await phone.see('hero-picture');
  const isStored = () => [...phone.files.values()].some((bytes) => bytes && bytes.length > 10_000);
  await phone.until('The picture has not arrived', isStored);
  assert.doesNotMatch(phone.log.join('\n'), /SHA-256/);
});

import { test } from 'node:test';
import { DEMO_SIGN_IN } from '../localcloud/demoData';
import { startLocalCloud, type LocalCloud } from '../localcloud/localCloud';
import { createPhone, type Phone } from './phone';

/** A way of the user through the app, on a new phone with a cloud of its own. Any error that the app reports fails it. */
export function journey(name: string, walk: (phone: Phone, cloud: LocalCloud) => Promise<void>) {
  test(name, async () => {
    const cloud = await startLocalCloud({ pace: { tickMs: 100, speed: 0 } });
    let phone: Phone | null = null;
    try {
      phone = createPhone(cloud.urls.api);
      await walk(phone, cloud);
      phone.checkProblems();
    } finally {
      phone?.stop();
      await cloud.stop();
    }
  });
}

export async function signIn(phone: Phone, { username, password } = DEMO_SIGN_IN) {
  await phone.type('username-input', username);
  await phone.type('password-input', password);
  await phone.press('sign-in-button');
}

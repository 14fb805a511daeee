import { test } from 'node:test';
import { DEMO_SIGN_IN } from '../localcloud/demoData';
import { startLocalCloud, type LocalCloud } from '../localcloud/localCloud';
import { SEEN_FLAGS } from '../e2e/seenFlags';
import { createPhone, type Phone } from './phone';

type Walk = (phone: Phone, cloud: LocalCloud) => Promise<void>;

/**
 * A way of the user through the app, on a phone and with a cloud of its own. Any error that the app reports fails it.
 * A first start begins with the welcome pages; in every other journey the user has seen them.
 */
export function journey(name: string, walk: Walk, { isFirstStart = false } = {}) {
  test(name, async () => {
    const cloud = await startLocalCloud({ pace: { tickMs: 100, speed: 0 } });
    let phone: Phone | null = null;
    try {
      phone = createPhone(cloud.urls.api, isFirstStart ? {} : SEEN_FLAGS);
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

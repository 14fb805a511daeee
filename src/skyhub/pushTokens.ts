import { sendRest } from '../session/restClient';

const PLATFORM = 'android';

/** The service sends the user's messages to this token, in this language. */
export async function registerPushToken(token: string, locale: string): Promise<void> {
  await sendRest({ method: 'POST', url: '/skyhub/v1/my/push-tokens/', data: { token, platform: PLATFORM, locale } });
}

export async function unregisterPushToken(token: string): Promise<void> {
  await sendRest({
    method: 'POST',
    url: '/skyhub/v1/my/push-tokens/delete/',
    data: { token, platform: PLATFORM },
    allowWithoutSession: true,
  });
}

import { BROWSER_PUSH_URL } from '../config';
import type { PushDevice, PushListeners, PushMessage } from './pushTypes';

const TOKEN_KEY = 'browserPushToken';

let channel: EventSource | null = null;
let listeners: PushListeners | null = null;
let shown: Notification[] = [];

function receive(message: PushMessage): void {
  if (document.visibilityState === 'visible' || Notification.permission !== 'granted') {
    listeners?.onReceived(message);
    return;
  }
  // all tabs get it, and it shows once
  const notification = new Notification(message.title, { body: message.body, tag: message.key });
  notification.onclick = () => {
    window.focus();
    notification.close();
    listeners?.onTap(message);
  };
  shown.push(notification);
}

/** To try pushes without a phone: the local cloud sends them to the open page. Other builds have none in a browser. */
export const push: PushDevice = {
  isAvailable: BROWSER_PUSH_URL !== '',
  async askPermission() {
    // the user may leave the question open for ever; the app itself can show what comes
    if (Notification.permission === 'default') void Notification.requestPermission();
    return push.isPermitted();
  },
  isPermitted: async () => Notification.permission !== 'denied',
  async getToken() {
    const token = localStorage.getItem(TOKEN_KEY) ?? crypto.randomUUID();
    localStorage.setItem(TOKEN_KEY, token);
    channel?.close();
    channel = new EventSource(BROWSER_PUSH_URL + token);
    channel.onmessage = ({ data }: MessageEvent<string>) => receive(JSON.parse(data) as PushMessage);
    return token;
  },
  async endToken() {
    localStorage.removeItem(TOKEN_KEY);
    channel?.close();
  },
  async clearShown() {
    shown.forEach((notification) => notification.close());
    shown = [];
  },
  describe: async () => {},
  listen(given) {
    listeners = given;
    return () => {
      listeners = null;
    };
  },
};

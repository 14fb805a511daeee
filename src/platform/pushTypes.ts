export interface PushMessage {
  /** Another one for each delivery. */
  key: string;
  title: string;
  body: string;
  data: Readonly<Record<string, unknown>>;
}

export interface PushListeners {
  /** The user has tapped a message; also the one that opened the app. Each tap is told once. */
  onTap: (message: PushMessage) => void;
  /** A message came while the app is in front. */
  onReceived: (message: PushMessage) => void;
}

export interface PushLog {
  log: (line: string) => void;
  warn: (line: string) => void;
}

/** What brings messages to this device while the app is closed. */
export interface PushDevice {
  /** False where no push can come: in a browser, on an emulator. */
  isAvailable: boolean;
  /** Asks the user where he has not decided yet. */
  askPermission: () => Promise<boolean>;
  isPermitted: () => Promise<boolean>;
  /** The address of this installation at the push service. From then on messages can come. */
  getToken: () => Promise<string>;
  /** Messages that were sent to the token come no more. Fails without a network. */
  endToken: () => Promise<void>;
  /** Takes away the messages that the device shows. */
  clearShown: () => Promise<void>;
  /** Writes down what decides whether pushes come. */
  describe: (rememberedToken: string | null, log: PushLog) => Promise<void>;
  listen: (listeners: PushListeners) => () => void;
}

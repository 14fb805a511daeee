interface KeyEvent {
  nativeEvent: { key: string };
  preventDefault?: () => void;
}

/** Props that run a handler when its key goes down while the view has the focus. */
export function onKeys(handlers: Record<string, () => void>) {
  return {
    onKeyDown: (event: KeyEvent) => {
      const handler = handlers[event.nativeEvent.key];
      if (handler) {
        event.preventDefault?.();
        handler();
      }
    },
  };
}

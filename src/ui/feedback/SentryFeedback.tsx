import { createContext, useCallback, useContext, useState, type ReactNode } from 'react';

const FeedbackContext = createContext<(() => void) | null>(null);

/** Lets the screens inside it open the sheet in which the user reports a problem. What he wrote leaves with it. */
export function SentryFeedback({ children }: { children: ReactNode }) {
  const [visible, setVisible] = useState(false);
  const [wasOpened, setWasOpened] = useState(false);
  const open = useCallback(() => {
    setWasOpened(true);
    setVisible(true);
  }, []);
  return (
    <FeedbackContext value={open}>
      {children}
      {wasOpened && <Sheet visible={visible} onClose={() => setVisible(false)} />}
    </FeedbackContext>
  );
}

/** Hardly anybody opens the sheet: until then it costs nothing. */
function Sheet(props: { visible: boolean; onClose: () => void }) {
  const { FeedbackSheet } = require('./FeedbackSheet') as typeof import('./FeedbackSheet');
  return <FeedbackSheet {...props} />;
}

export function useSentryFeedback(): () => void {
  const open = useContext(FeedbackContext);
  if (!open) {
    throw new Error('useSentryFeedback must be used within SentryFeedback');
  }
  return open;
}

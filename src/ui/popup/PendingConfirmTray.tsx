import { useState } from 'react';

import { ConfirmationTray, type ConfirmationType } from './ConfirmationTray';
import { useLatest } from '../useLatest';

/** An operation that waits for the user's yes. */
export interface PendingConfirmation {
  type: ConfirmationType;
  operationName: string;
  confirmationText: string;
  /** Does the operation and reports its own failures. */
  run: () => Promise<void>;
}

interface Props {
  pending: PendingConfirmation | null | undefined;
  /** The owner empties its slot. */
  onDone: () => void;
}

/** The one confirmation of a screen: shown while its slot holds a record, until the record's work has ended. */
export function PendingConfirmTray({ pending, onDone }: Props) {
  const latest = useLatest(pending);

  // keeps the texts in place while the tray fades out
  const [lastShown, setLastShown] = useState(pending);
  if (pending && pending !== lastShown) {
    setLastShown(pending);
  }
  const shown = pending ?? lastShown;

  async function confirm() {
    if (!pending) {
      return;
    }
    try {
      await pending.run();
    } catch {
      // reported by the operation itself; the question is answered either way
    }
    if (latest.current === pending) {
      onDone();
    }
  }

  return (
    <ConfirmationTray
      visible={Boolean(pending)}
      subject={pending}
      type={shown?.type ?? 'dangerous'}
      operationName={shown?.operationName ?? ''}
      confirmationText={shown?.confirmationText ?? ''}
      onConfirm={() => void confirm()}
      onClose={onDone}
    />
  );
}

/*
 * Checks that a confirmation runs its work once and reports its end once, whatever the user does
 * meanwhile. `Owner` holds the open question in state and clears it on `onDone`, as a real screen
 * would. The work is a promise that each case settles by hand, so presses can be placed before or
 * after its end.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';

import { PendingConfirmTray, type PendingConfirmation } from './PendingConfirmTray';
import { renderInApp } from '../testing';

function deferred() {
  let settle: { resolve: () => void; reject: (error: Error) => void } | undefined;
  const promise = new Promise<void>((resolve, reject) => {
    // The executor runs at once, inside the constructor, so `settle` is set by the time it is
    // spread below.
    settle = { resolve, reject };
  });
  return { promise, ...settle! };
}

function confirmation(operationName: string, run: () => Promise<void>): PendingConfirmation {
  return { type: 'dangerous', operationName, confirmationText: '', run };
}

/**
 * Operation names must differ within `records`: they serve as React keys and as the text by which
 * `ask` finds its line.
 */
function Owner({ records, onDone }: { records: PendingConfirmation[]; onDone: () => void }) {
  const [pending, setPending] = useState<PendingConfirmation | null>(null);
  return (
    <>
      {records.map((record) => (
        <Text key={record.operationName} onPress={() => setPending(record)}>{`ask ${record.operationName}`}</Text>
      ))}
      <PendingConfirmTray
        pending={pending}
        onDone={() => {
          // Taking the record away is what hides the tray, so a stray `onDone` would also close a
          // question asked later.
          setPending(null);
          onDone();
        }}
      />
    </>
  );
}

// the buttons behind the open dialog are hidden from the user, not from the screen's owner
const ask = (name: string) => fireEvent.press(screen.getByText(`ask ${name}`, { includeHiddenElements: true }));
const confirm = () => fireEvent.press(screen.getByTestId('confirmation-confirm'));

describe('pending confirmation', () => {
  it.each(['resolve', 'reject'] as const)('locks its buttons until the work ends by %s', async (end) => {
    const work = deferred();
    const run = jest.fn(() => work.promise);
    const onDone = jest.fn();
    await renderInApp(<Owner records={[confirmation('Delete', run)]} onDone={onDone} />);

    await ask('Delete');
    await confirm();
    // The second press meets a button that is already busy, so `run` stays at one call.
    await confirm();
    expect(run).toHaveBeenCalledTimes(1);
    expect(screen.getByTestId('confirmation-cancel')).toBeDisabled();

    // Both ways get the error: `reject` fails with it, while `resolve` merely passes it on as a
    // value that nobody reads. Failed work closes the tray just as finished work does.
    await act(async () => work[end](new Error('offline')));
    expect(onDone).toHaveBeenCalledTimes(1);
    expect(screen.queryByText('Delete')).toBeNull();
  });

  it('asks the next question with working buttons while the work of the last one still runs', async () => {
    const first = deferred();
    const second = jest.fn(() => Promise.resolve());
    const onDone = jest.fn();
    await renderInApp(
      <Owner records={[confirmation('Abort', () => first.promise), confirmation('Pause', second)]} onDone={onDone} />,
    );

    await ask('Abort');
    await confirm();
    // Replaces the record while the first promise is still open, without an `onDone` in between.
    await ask('Pause');
    expect(screen.getByText('Pause')).toBeOnTheScreen();
    expect(screen.getByTestId('confirmation-confirm')).toBeEnabled();

    // The end of the old work must not report: `Owner` would clear its state and "Pause" would
    // vanish unanswered.
    await act(async () => first.resolve());
    expect(onDone).not.toHaveBeenCalled();

    await confirm();
    expect(second).toHaveBeenCalledTimes(1);
    expect(onDone).toHaveBeenCalledTimes(1);
  });

  it('closes once when the user leaves while the work runs', async () => {
    const work = deferred();
    const onDone = jest.fn();
    await renderInApp(<Owner records={[confirmation('Delete', () => work.promise)]} onDone={onDone} />);

    await ask('Delete');
    await confirm();
    // Leaving reports `onDone` although the work goes on. The count is taken after the promise has
    // resolved too, so a second report would show.
    await fireEvent.press(screen.getByTestId('popup-backdrop', { includeHiddenElements: true }));
    await act(async () => work.resolve());
    expect(onDone).toHaveBeenCalledTimes(1);
  });
});

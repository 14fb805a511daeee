import { hashKey, useMutation, type MutateOptions, type UseMutationResult } from '@tanstack/react-query';
import { useState } from 'react';

import { useNatsDataStore } from '../../realtime/PrinterNatsProvider';
import { usePrinterNatsContext } from '../../realtime/usePrinterNatsContext';
import { runCommand, type PrinterCommand } from './runCommand';
import { useUnmountSignal } from './useUnmountSignal';

type Callbacks<Variable, Reply> = MutateOptions<Reply | undefined, Error, Variable>;
type MutationState<Variable, Reply> = UseMutationResult<Reply | undefined, Error, Variable>;

export interface PrinterCommandMutation<Variable, Reply>
  extends Omit<MutationState<Variable, Reply>, 'mutate' | 'mutateAsync'> {
  mutate: (variable: Variable, callbacks?: Callbacks<Variable, Reply>) => void;
  /** Gives undefined when the command was dropped because its screen went away. */
  mutateAsync: (variable: Variable, callbacks?: Callbacks<Variable, Reply>) => Promise<Reply | undefined>;
}

/** Binds one command to the printer in view. The calling screen tells the user of a failure. */
export function usePrinterCommand<Variable, Reply>(
  command: PrinterCommand<Variable, Reply>,
): PrinterCommandMutation<Variable, Reply> {
  const printer = usePrinterNatsContext();
  const store = useNatsDataStore();
  const natsSerial = printer?.natsSerial ?? '';
  const screen = useUnmountSignal();
  const [running] = useState(() => new Map<string, Promise<Reply | undefined>>());

  const mutation = useMutation<Reply | undefined, Error, Variable>({
    // with another key the state of the last printer's command does not show on this one
    mutationKey: ['nats-rpc', command.operation, natsSerial],
    networkMode: 'always',
    mutationFn: (variable) => runCommand(command, { printer, store }, variable, screen.current),
  });

  // A second press can come before the first has disabled its button.
  const mutateAsync = (variable: Variable, callbacks?: Callbacks<Variable, Reply>) => {
    const key = hashKey([natsSerial, variable]);
    const first = running.get(key);
    if (first) return first;
    const run = mutation.mutateAsync(variable, callbacks).finally(() => running.delete(key));
    running.set(key, run);
    return run;
  };
  const mutate = (variable: Variable, callbacks?: Callbacks<Variable, Reply>) => {
    mutateAsync(variable, callbacks).catch(() => {
      // told by the callbacks and the mutation's state
    });
  };
  return { ...mutation, mutate, mutateAsync };
}

import { hashKey, useMutation, type UseMutationResult } from '@tanstack/react-query';

import { useNatsDataStore } from '../../realtime/PrinterNatsProvider';
import { usePrinterNatsContext } from '../../realtime/commands/usePrinterNatsContext';
import { runCommand, type PrinterCommand } from './runCommand';

/** Unlike those of the query cache, these also run when the screen has gone meanwhile. A sign-out drops them. */
interface Callbacks<Reply> {
  onSuccess?: (reply: Reply) => void;
  onError?: (error: Error) => void;
  onSettled?: () => void;
}

export interface PrinterCommandMutation<Variable, Reply> extends Omit<
  UseMutationResult<Reply | undefined, Error, Variable>,
  'mutate' | 'mutateAsync'
> {
  mutate: (variable: Variable, callbacks?: Callbacks<Reply>) => void;
  /** Gives undefined when the user has signed out meanwhile. */
  mutateAsync: (variable: Variable) => Promise<Reply | undefined>;
}

/** The commands under way, each with what it was sent for. */
const running = new Map<string, Promise<unknown>>();

/** Binds one command to the printer in view. The calling screen tells the user of a failure. */
export function usePrinterCommand<Variable, Reply>(
  command: PrinterCommand<Variable, Reply>,
): PrinterCommandMutation<Variable, Reply> {
  const printer = usePrinterNatsContext();
  const store = useNatsDataStore();
  // with another key the state of the last printer's command does not show on this one
  const mutationKey = ['nats-rpc', command.operation, printer?.natsSerial ?? ''];
  const mutation = useMutation<Reply | undefined, Error, Variable>({
    mutationKey,
    networkMode: 'always',
    mutationFn: (variable) => runCommand(command, { printer, store }, variable),
  });

  const runKey = (variable: Variable) => hashKey([...mutationKey, variable]);

  // A second press can come before the first has disabled its button, or after a look at another printer.
  const mutateAsync = (variable: Variable) => {
    const key = runKey(variable);
    const first = running.get(key) as Promise<Reply | undefined> | undefined;
    if (first) return first;
    const run = mutation.mutateAsync(variable).finally(() => running.delete(key));
    running.set(key, run);
    return run;
  };

  const mutate = (variable: Variable, { onSuccess, onError, onSettled }: Callbacks<Reply> = {}) => {
    if (running.has(runKey(variable))) return;
    const succeed = (reply: Reply | undefined) => {
      if (reply !== undefined) onSuccess?.(reply);
    };
    const fail = (error: Error) => onError?.(error);
    void mutateAsync(variable).then(succeed, fail).finally(onSettled);
  };
  return { ...mutation, mutate, mutateAsync };
}

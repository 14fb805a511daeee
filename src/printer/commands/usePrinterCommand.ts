import { hashKey, useMutation, type UseMutationResult } from '@tanstack/react-query';

import type { Done } from '../../realtime/commands/carryOut';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import type { CommandName, CommandVariable } from './commandTable';
import { runCommand, type RunOptions } from './runCommand';

/**
 * Unlike those of the query cache, these also run when the screen has gone meanwhile. Neither success nor error is
 * called for a command that the user has overtaken by a later one, or by his sign-out.
 */
interface Callbacks {
  onSuccess?: () => void;
  /** Can also follow a success: with a NeverDoneError, when the printer took the command and did nothing. */
  onError?: (error: Error) => void;
  onSettled?: () => void;
}

interface PrinterCommandMutation<Variable> extends Omit<
  UseMutationResult<Done | undefined, Error, Variable>,
  'variables' | 'mutate' | 'mutateAsync'
> {
  /** What the latest call was for. */
  variables: Variable | undefined;
  mutate: (variable: Variable, callbacks?: Callbacks) => void;
  /** Gives undefined for a command that nobody has to hear of any more. */
  mutateAsync: (variable: Variable, onNeverDone?: () => void) => Promise<Done | undefined>;
}

class NeverDoneError extends Error {
  override readonly name = 'NeverDoneError';
}

/** The commands under way, each with what it was sent for. */
const running = new Map<string, Promise<Done | undefined>>();

/** Binds one command to the printer in view. The calling screen tells the user of a failure. */
export function usePrinterCommand<Name extends CommandName>(
  name: Name,
  options?: Pick<RunOptions, 'properties'>,
): PrinterCommandMutation<CommandVariable<Name>> {
  type Variable = CommandVariable<Name>;
  const link = usePrinterLink();
  // with another key the state of the last printer's command does not show on this one
  const mutationKey = ['nats-rpc', name, link?.natsSerial ?? ''];
  const mutation = useMutation<Done | undefined, Error, { variable: Variable; onNeverDone?: () => void }>({
    mutationKey,
    networkMode: 'always',
    mutationFn: ({ variable, onNeverDone }) => runCommand(name, link, variable, { ...options, onNeverDone }),
  });

  const runKey = (variable: Variable) => hashKey([...mutationKey, variable]);

  // A second press can come before the first has disabled its button, or after a look at another printer.
  const mutateAsync = (variable: Variable, onNeverDone?: () => void) => {
    const key = runKey(variable);
    const first = running.get(key);
    if (first) return first;
    const run = mutation.mutateAsync({ variable, onNeverDone }).finally(() => running.delete(key));
    running.set(key, run);
    return run;
  };

  const mutate = (variable: Variable, { onSuccess, onError, onSettled }: Callbacks = {}) => {
    if (running.has(runKey(variable))) return;
    const onNeverDone = () => onError?.(new NeverDoneError(`The printer took "${name}" and did nothing`));
    const succeed = (done: Done | undefined) => {
      if (done) onSuccess?.();
    };
    const fail = (error: Error) => onError?.(error);
    void mutateAsync(variable, onNeverDone).then(succeed, fail).finally(onSettled);
  };
  return { ...mutation, variables: mutation.variables?.variable, mutate, mutateAsync };
}

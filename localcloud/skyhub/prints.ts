/*
 * Lists the print runs of an account's printers, finds one by its guid and takes votes on whether
 * a run succeeded. Both reads search only the runs of the account's own printers, so a run of any
 * other printer is not found. A vote is checked for its value first, then for the printer, and
 * only then passed to voteOnRun.
 */
import type { SkyhubPrintRun } from '../../src/skyhub/prints';
import type { Account } from '../accounts';
import type { Sent } from './printers';
import type { SkyhubRoutes } from './routes';

/** Every run of a printer, the newest first; those that are over come after the current one. */
export type PrintRuns = (serial: string, origin: string) => Sent<SkyhubPrintRun>[];

/** Keeps somebody's vote on a run. False when the printer has no such run. */
export type VoteOnRun = (serial: string, printRunGuid: string, hasSucceeded: boolean) => boolean;

const VOTES = ['SUCCESS', 'FAILURE'];

export function printsRoutes({ printRuns, voteOnRun }: { printRuns: PrintRuns; voteOnRun: VoteOnRun }): SkyhubRoutes {
  // Runs are joined printer by printer in the account's order, so newest first holds within each
  // printer but not across the whole list.
  const visibleRuns = ({ printers }: Account, host: string | undefined) =>
    printers.flatMap((serial) => printRuns(serial, `http://${host}`));

  return {
    'GET /skyhub/v1/my/prints/': (account, { query, headers }) => {
      const printer = query.get('printer');
      // Only the exact text "true" for completed drops the runs without a finish time; any other
      // value keeps them.
      const wanted = visibleRuns(account, headers.host)
        .filter((run) => !printer || run.printer === printer)
        .filter((run) => query.get('completed') !== 'true' || run.print_finished_at !== null);
      // The count is taken before the cut: 35 matches without a limit give a count of 35 and 20
      // results.
      return { json: { count: wanted.length, results: wanted.slice(0, Number(query.get('limit') ?? 20)) } };
    },

    'GET /skyhub/v1/my/prints/:guid/': (account, { params, headers }) => {
      const run = visibleRuns(account, headers.host).find(({ guid }) => guid === params.guid);
      return run ? { json: run } : { status: 404, json: { detail: 'Not found.' } };
    },

    'POST /skyhub/v1/my/printers/:serial/printsuccess/': ({ printers }, { params, body }) => {
      const { print_run: guid = '', print_run_success: vote = '' } = body as Record<string, string | undefined>;
      if (!VOTES.includes(vote)) return { status: 400, json: { print_run_success: ['Not a valid choice.'] } };
      const serial = params.serial!;
      // The order matters: voteOnRun knows nothing of accounts, so it must not be reached for a
      // printer that this account lacks.
      const isKept = printers.includes(serial) && voteOnRun(serial, guid, vote === 'SUCCESS');
      return isKept ? { status: 201, json: body } : { status: 404, json: { detail: 'Not found.' } };
    },
  };
}

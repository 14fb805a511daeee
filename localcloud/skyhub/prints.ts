import type { SkyhubPrintRun } from '../../src/skyhub/prints';
import type { Account } from '../accounts';
import type { Sent } from './printers';
import type { SkyhubRoutes } from './routes';

/** Every run of a printer, the newest first; those that are over come after the current one. */
export type PrintRuns = (serial: string, origin: string) => Sent<SkyhubPrintRun>[];

export function printsRoutes({ printRuns }: { printRuns: PrintRuns }): SkyhubRoutes {
  const visibleRuns = ({ printers }: Account, host: string | undefined) =>
    printers.flatMap((serial) => printRuns(serial, `http://${host}`));

  return {
    'GET /skyhub/v1/my/prints/': (account, { query, headers }) => {
      const printer = query.get('printer');
      const wanted = visibleRuns(account, headers.host)
        .filter((run) => !printer || run.printer === printer)
        .filter((run) => query.get('completed') !== 'true' || run.print_finished_at !== null);
      return { json: { count: wanted.length, results: wanted.slice(0, Number(query.get('limit') ?? 20)) } };
    },

    'GET /skyhub/v1/my/prints/:guid/': (account, { params, headers }) => {
      const run = visibleRuns(account, headers.host).find(({ guid }) => guid === params.guid);
      return run ? { json: run } : { status: 404, json: { detail: 'Not found.' } };
    },
  };
}

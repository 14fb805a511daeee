import type { Routes } from './httpServer';

type JsonRecord = Record<string, unknown>;

/** One part of what the crash-report client sends: what it is, and the thing itself. */
type CrashReportItem = { type: string; item: unknown };

const parse = (line: string): unknown => {
  try {
    return JSON.parse(line);
  } catch {
    // attachments and replays are no JSON
    return line;
  }
};

/** An envelope is a header line, then pairs of an item header and its payload, one a line. */
function readEnvelope(text: string): CrashReportItem[] {
  const lines = text
    .split('\n')
    .slice(1)
    .filter((line) => line !== '');
  const items: CrashReportItem[] = [];
  for (let index = 0; index + 1 < lines.length; index += 2) {
    const header = parse(lines[index]!) as { type?: string };
    items.push({ type: header.type ?? '', item: parse(lines[index + 1]!) });
  }
  return items;
}

/** Accept what the crash-report and analytics clients post, and keep it to be read. */
export function createTelemetrySinks() {
  const crashReports: CrashReportItem[] = [];
  const analyticsEvents: JsonRecord[] = [];
  const routes: Routes = {
    'POST /api/1/envelope/': ({ body }) => {
      crashReports.push(...readEnvelope(typeof body === 'string' ? body : JSON.stringify(body)));
      return { json: {} };
    },
    'POST /analytics/': ({ body }) => {
      const batch = (typeof body === 'string' ? parse(body) : body) as { events?: JsonRecord[] };
      const events = batch.events ?? [];
      analyticsEvents.push(...events);
      return { json: { code: 200, events_ingested: events.length } };
    },
  };
  return { routes, crashReports, analyticsEvents };
}

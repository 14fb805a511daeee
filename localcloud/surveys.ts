import type { Routes } from './httpServer';

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

/** The outside service behind the app's survey forms. It only shows what the app has filled in. */
export const surveyRoutes: Routes = {
  'GET /surveys/:name': ({ params, query }) => {
    const answers = escapeHtml(query.get('Q_PopulateResponse') ?? '{}');
    const page = `<!doctype html><meta name="viewport" content="width=device-width"><h1>${escapeHtml(params.name!)}</h1><pre>${answers}</pre>`;
    return { file: { type: 'text/html', bytes: Buffer.from(page) } };
  },
};

import type { Routes } from './httpServer';

/** What the support form shows in its empty e-mail field. */
export const SUPPORT_EMAIL_PLACEHOLDER = 'name@maker.example';
const FIELDS_APPEAR_AFTER_MS = 700;

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

const STYLE = `
  body { margin: 0; padding: 24px; font: 16px/1.5 system-ui, sans-serif; color: #21201c; background: #f9f9f8 }
  h1 { font-size: 24px } input { display: block; box-sizing: border-box; width: 100%; margin: 8px 0; padding: 12px; font: inherit }`;

/** Like the real one, the form builds itself late, and a part of it in a shadow root. */
const SUPPORT_FORM = `<div id="form"></div><script>
  setTimeout(() => {
    const root = document.getElementById('form').attachShadow({ mode: 'open' });
    root.innerHTML = '<style>${STYLE.replace(/\s+/g, ' ')}</style><input name="SupportFirstName"><input name="SupportLastName">';
    document.body.insertAdjacentHTML('beforeend', '<input placeholder="${SUPPORT_EMAIL_PLACEHOLDER}">');
  }, ${FIELDS_APPEAR_AFTER_MS});
</script>`;

function page(title: string, content = ''): Routes[string] {
  return ({ headers }) => {
    const session = /(^|; )vmpc=/.test(headers.cookie ?? '') ? 'You are signed in.' : 'You are not signed in.';
    const html = `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeHtml(title)}</title><style>${STYLE}</style><h1>${escapeHtml(title)}</h1><p id="session">${session}</p>${content}`;
    return { file: { type: 'text/html', bytes: Buffer.from(html) } };
  };
}

/** The maker's web sites, as far as the app leads there. Each page tells whether the web session came along. */
export const makerSiteRoutes: Routes = {
  'GET /orders': page('Orders'),
  'GET /profile': page('User settings'),
  'GET /account/orders': page('Vendora orders'),
  'GET /products/materials/': page('Materials'),
  'GET /support/': page('Support', SUPPORT_FORM),
  'GET /s/': page('Help center'),
};

import assert from 'node:assert/strict';
import { DEMO_SIGN_IN, GUEST_NOOK, PAIRABLE, SERIALS } from '../localcloud/demoData';
import { CLOUD_HOST } from '../e2e/addresses';
import { GUEST } from '../e2e/steps';
import { journey, signIn } from './journey';
import type { Phone } from './phone';

async function openPrinter(phone: Phone, serial: string) {
  await phone.press('printer-name');
  await phone.press(`printer-list-item-${serial}`);
}

/** What the app's colours and its icon among the other apps follow. */
const seeLook = (phone: Phone, accent: string, icon: string | null) =>
  phone.until(`The look is not ${accent} with the icon ${icon}`, () => {
    const stored = phone.stored('accentVariant') ?? 'velmarin';
    return stored === accent && phone.launcherIcon() === icon;
  });

async function signOut(phone: Phone) {
  await phone.press('logout-button');
  await phone.press('confirmation-confirm');
  await phone.see('sign-in-button');
}

journey("wears the colours of the user's own printers, and nobody else's", async (phone, { control }) => {
  await signIn(phone);
  await openPrinter(phone, SERIALS.nook);
  await seeLook(phone, 'vanguard-violet', 'VanguardViolet');
  control.printerColour({ serial: SERIALS.nook, colour: '#63A5FF' });
  await seeLook(phone, 'vanguard-aqua', 'VanguardAqua');
  await phone.press('account-button');
  await phone.see('profile-appearance-row', 'Vanguard Edition');
  await signOut(phone);
  await seeLook(phone, 'velmarin', null);

  await signIn(phone, GUEST);
  await openPrinter(phone, GUEST_NOOK);
  await seeLook(phone, 'vanguard-graphite', 'VanguardGraphite');
  await phone.press('account-button');
  await signOut(phone);

  await signIn(phone, { username: 'newcomer', password: 'newcomer' });
  await phone.press('empty-add-printer-button');
  await phone.press('pairing-enter-code');
  await phone.type('code-entry-input', Object.keys(PAIRABLE)[1]!);
  await phone.press('code-entry-submit');
  await phone.press('pairing-commit');
  await seeLook(phone, 'vanguard-teal', 'VanguardTeal');
});

journey('keeps look, language and files as the user wants them until he signs out', async (phone) => {
  await signIn(phone);
  await phone.press('main-tab-0');
  await phone.press('timelapses-button');
  await phone.press('timelapse-card');
  await phone.press('print-detail-hero-tabs-timelapse');
  await phone.until('The film is not kept', () => [...phone.files.values()].some((file) => (file?.length ?? 0) > 5e5));
  phone.restart();

  await phone.press('account-button');
  await phone.see('profile-clear-cache-button', /Clear cache \(\d MB\)/);
  await phone.press('profile-clear-cache-button');
  await phone.press('confirmation-confirm');
  await phone.see('profile-clear-cache-button', /Clear cache(?! \()/);

  await phone.press('profile-appearance-row');
  await phone.press('appearance-theme-light');
  await phone.press('appearance-back');
  await phone.press('profile-language-row');
  await phone.press('language-row-de');
  await phone.see('logout-button', 'Abmelden');
  phone.restart();
  await phone.press('account-button');
  await phone.see('profile-language-row', 'Deutsch');
  assert.equal(phone.stored('themePreference'), 'light');

  await signOut(phone);
  assert.equal(phone.stored('user_language'), undefined);
});

journey("takes up the name that the user has changed in the phone's browser", async (phone, { control }) => {
  await signIn(phone);
  await phone.press('account-button');
  await phone.press('profile-shortcut-orders');
  await phone.until('The page is not in the browser', () => phone.opened.length > 0);
  phone.setInFront(false);
  control.changeUser({ username: DEMO_SIGN_IN.username, firstName: 'Wilhelmina' });
  phone.setInFront(true);
  await phone.see('profile-name-tap', 'Wilhelmina');
});

journey("lets the maker's pages know the user, no others, and forgets that with him", async (phone) => {
  const shop = `https://maker.${CLOUD_HOST}`;
  const openPage = async (url: string, title: string) => {
    phone.openLink(`velmarin-mobile://browser?url=${encodeURIComponent(url)}`);
    await phone.see('internal-browser-title', title);
    await phone.see('web-page');
  };
  await signIn(phone);
  await phone.see('printer-name');
  phone.openLink('velmarin-mobile://browser?url=https://forms.example/');
  await phone.until('The page is not in the browser', () => phone.opened.includes('https://forms.example/'));
  await phone.seeGone('internal-browser');
  assert.equal(phone.cookies.size, 0);
  await openPage(`${shop}/orders`, `maker.${CLOUD_HOST}`);
  assert.match(phone.cookies.get(shop) ?? '', /^vmpc=\S+$/);
  await phone.press('internal-browser-close');
  await phone.press('account-button');
  await signOut(phone);
  assert.equal(phone.cookies.size, 0);
});

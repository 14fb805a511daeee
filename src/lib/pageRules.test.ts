import { placeOf } from './pageRules';

jest.mock('../config', () => ({
  MAKER_WEB_DOMAIN: 'maker.example',
  BUG_REPORT_FORM_URL: 'https://forms.example/app-bug',
  DEEP_LINK_WEB_ORIGIN: 'https://links.example',
}));

it.each([
  ['https://shop.maker.example/orders', 'inside'],
  ['https://forms.example/thanks', 'inside'],
  ['about:srcdoc', 'inside'],
  ['http://shop.maker.example/', 'web'],
  ['https://forms.example.evil.example/', 'web'],
  ['mailto:support@maker.example', 'app'],
  ['https://links.example/pair?code=ABCD', 'nowhere'],
  ['Velmarin-Mobile://pair?code=ABCD', 'nowhere'],
  ['intent://pair?code=ABCD#Intent;scheme=velmarin-mobile;end', 'nowhere'],
  ['pair', 'nowhere'],
])('%s belongs %s', (url, place) => {
  expect(placeOf(url)).toBe(place);
});

/*
 * Checks which addresses the page loads itself, which go to the external opener, and which
 * callback ends it. The web view is mocked as a plain view that keeps its props, so the tests call
 * its handlers directly, in place of the native side.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { WebViewProps } from 'react-native-webview';

import { openExternalUrl } from './openExternalUrl';
import { WebPage } from './WebPage';

jest.mock('../config', () => ({
  MAKER_WEB_DOMAIN: 'maker.example',
  BUG_REPORT_FORM_URL: '',
  DEEP_LINK_WEB_ORIGIN: 'https://links.example',
}));
jest.mock('./openExternalUrl', () => ({ openExternalUrl: jest.fn(async () => true) }));
// The ref is taken out so that it does not get attached to the plain view, which lacks the web
// view's methods.
jest.mock('react-native-webview', () => {
  const { View } = jest.requireActual<typeof import('react-native')>('react-native');
  return { WebView: ({ ref: _ref, ...props }: object & { ref?: unknown }) => <View {...props} /> };
});

const SHOP = 'https://shop.maker.example/';
const PAIRING = 'velmarin-mobile://pair?code=ABCD';

const opened = jest.mocked(openExternalUrl);
const calls = { onStart: jest.fn(), onEnd: jest.fn(), onFail: jest.fn(), onLeave: jest.fn(), onAddress: jest.fn() };
const shown = () => screen.queryByTestId('web-page');
const page = () => screen.getByTestId('web-page').props as Required<WebViewProps>;
/** As Android asks: neither the frame nor the reason is told. */
const asksFor = (url: string) => page().onShouldStartLoadWithRequest({ url } as never);

async function open(url: string) {
  await render(<WebPage url={url} {...calls} />);
}

async function openShop() {
  await open(SHOP);
  // The finished load matters: a foreign address asked for before it closes the page, while one
  // asked for after it leaves the page open.
  await act(async () => page().onLoadEnd({ nativeEvent: { url: SHOP } } as never));
}

beforeEach(() => jest.clearAllMocks());

it.each([
  ['https://evil.example/', ['https://evil.example/'], 'onLeave'],
  ['https://links.example/pair?code=ABCD', [], 'onFail'],
] as const)('never shows %s', async (url, addresses, end) => {
  await open(url);
  expect(shown()).toBeNull();
  expect(opened.mock.calls).toEqual(addresses.map((address) => [address]));
  expect(calls[end]).toHaveBeenCalledTimes(1);
});

it('hands a foreign page that its own leads to on to the browser, and stays', async () => {
  await openShop();
  // True lets the web view load the address, false stops it there.
  expect([asksFor(`${SHOP}cart`), asksFor('https://evil.example/')]).toEqual([true, false]);
  expect(opened.mock.calls).toEqual([['https://evil.example/']]);
  expect(shown()).not.toBeNull();
});

it.each(['a redirect before there is anything to see', 'a sent form, of which nobody was asked'])(
  'leaves with %s',
  async (way) => {
    await (way.startsWith('a redirect') ? open(SHOP) : openShop());
    await act(async () => {
      // A redirect goes through the request handler; the form shows up only as a changed
      // navigation state, so the page has to react to that as well.
      if (way.startsWith('a redirect')) asksFor('https://evil.example/');
      else page().onNavigationStateChange({ url: 'https://evil.example/', canGoBack: true } as never);
    });
    expect(shown()).toBeNull();
    expect(opened.mock.calls).toEqual([['https://evil.example/']]);
    expect(calls.onLeave).toHaveBeenCalledTimes(1);
  },
);

it('opens another app only just after a touch, once, and never this one', async () => {
  // The clock is held still so that the age of a touch is exact. The first address comes before
  // any touch and is refused. The pairing link is refused both as a request and as a new window,
  // and does not use up the touch, which still opens the second address at 900 ms. The third finds
  // that touch spent, and the fourth comes 1100 ms after the next one, which is too late.
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const touch = () => fireEvent(screen.getByTestId('web-page'), 'touchEndCapture');
  await openShop();
  asksFor('mailto:first@maker.example');
  await touch();
  asksFor(PAIRING);
  page().onOpenWindow({ nativeEvent: { targetUrl: PAIRING } } as never);
  now.mockReturnValue(900);
  asksFor('mailto:second@maker.example');
  asksFor('mailto:third@maker.example');
  await touch();
  now.mockReturnValue(2000);
  asksFor('mailto:fourth@maker.example');
  expect(opened.mock.calls).toEqual([['mailto:second@maker.example']]);
  now.mockRestore();
});

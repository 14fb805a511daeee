// Names each text of the gallery that stands out too little from what is behind it, in every scheme and accent.
// Run the web development build, then: node measure-contrast.js 'http://localhost:8081/?gallery'
import { withBrowser } from './browser.js';

const ACCENTS = ['velmarin', 'vanguard-violet', 'vanguard-aqua', 'vanguard-teal', 'vanguard-graphite'];
const ENOUGH = 4.5;
const ENOUGH_FOR_LARGE_TEXT = 3;

/** Runs in the page. Disabled controls are left out: they are meant to stand back. */
function measureTexts() {
  // A computed colour lists its alpha only when it is not opaque, so a missing fourth number means
  // 1: rgba(0, 0, 0, 0.5) gives black channels with alpha 0.5, rgb(0, 0, 0) the same with alpha 1.
  const parse = (color) => {
    const [red, green, blue, alpha = 1] = color.match(/[\d.]+/g).map(Number);
    return { channels: [red, green, blue], alpha };
  };
  const painted = (color, ground) => {
    const { channels, alpha } = parse(color);
    return channels.map((channel, index) => channel * alpha + ground[index] * (1 - alpha));
  };
  // The recursion reaches the topmost element first, lays its colour on white, and then paints
  // each descendant's background over the result. A transparent background has alpha 0 and leaves
  // the ground as it was. Only background colours of ancestors count.
  const groundOf = (element) => {
    const ground = element.parentElement ? groundOf(element.parentElement) : [255, 255, 255];
    return painted(getComputedStyle(element).backgroundColor, ground);
  };
  // Relative luminance as WCAG defines it: the channels are made linear before they are weighted,
  // so black gives 0 and white 1.
  const luminance = (channels) => {
    const [red, green, blue] = channels.map((channel) => {
      const share = channel / 255;
      return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
    });
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  };
  const hex = (channels) => `#${channels.map((channel) => Math.round(channel).toString(16).padStart(2, '0')).join('')}`;

  const texts = [];
  const walker = document.createTreeWalker(document.getElementById('root'), NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) {
    const element = walker.currentNode.parentElement;
    const section = element.closest('[data-testid^=gallery-]')?.dataset.testid.replace('gallery-', '');
    // Behind the backdrops' text lies a gradient, which has no one colour.
    if (!section || section === 'Backdrops' || element.closest('[aria-disabled=true], [aria-hidden=true]')) {
      continue;
    }
    const { color, fontSize } = getComputedStyle(element);
    const ground = groundOf(element);
    const text = painted(color, ground);
    // The brighter of the two goes on top of the fraction, so the ratio is at least 1, whichever
    // is the text. Black on white gives 1.05 / 0.05 = 21.
    const [lighter, darker] = [luminance(text), luminance(ground)].sort((one, other) => other - one);
    texts.push({
      pair: `${hex(text)} on ${hex(ground)}`,
      ratio: (lighter + 0.05) / (darker + 0.05),
      isLarge: parseFloat(fontSize) >= 24,
      example: `${section}: ${walker.currentNode.data}`,
    });
  }
  return texts;
}

await withBrowser(async (browser) => {
  for (const colorScheme of ['dark', 'light']) {
    const page = await browser.newPage({ colorScheme, viewport: { width: 412, height: 6000 } });
    await page.goto(process.argv[2]);
    // Emptied for each scheme but kept across accents: a pair of colours that fails under several
    // accents is named once, with the first of them.
    const reported = new Set();
    for (const accent of ACCENTS) {
      await page.getByTestId(`gallery-accent-${accent}`).click();
      // The function is sent to the page as source, so it cannot use this module's constants; the
      // limits are applied here instead.
      for (const { pair, ratio, isLarge, example } of await page.evaluate(measureTexts)) {
        if (ratio < (isLarge ? ENOUGH_FOR_LARGE_TEXT : ENOUGH) && !reported.has(pair)) {
          reported.add(pair);
          console.log(`${colorScheme} ${accent}: ${ratio.toFixed(2)} ${pair} (${example})`);
        }
      }
    }
    await page.close();
  }
});

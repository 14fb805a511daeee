import type { AxeResults, NodeResult } from 'axe-core';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Page } from 'playwright-core';
import { settle } from './steps';

const SOURCE = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/** Texts in fixed colours of the theme, with less contrast than the guidelines ask for. */
const FIXED_COLOURS = new Set([
  // accent, and what stands on it
  '#ff5a00 on #fefdf9',
  '#ff5a00 on #fbf9f4',
  '#fefdf9 on #ff5a00',
  '#a669fd on #fefdf9',
  '#fefdf9 on #a669fd',
  // all is well
  '#0fb23e on #fbf9f4',
  '#0fb23e on #f3f0e9',
  '#00920f on #fbf9f4',
  '#00920f on #f3f0e9',
  '#00920f on #1a1918',
  '#00920f on #232221',
  // something is to be done
  '#e1a200 on #fbf9f4',
  '#bc8e10 on #fbf4e0',
  '#fefdf9 on #bc8e10',
  '#ffb700 on #fefdf9',
  // danger
  '#e50000 on #f3f0e9',
  '#e50000 on #fce4e0',
  '#ff2f2f on #232221',
  '#f93939 on #fefdf9',
  '#f93939 on #f3f0e9',
  '#f93939 on #232221',
  // less important, or not to be had now
  '#868178 on #fefdf9',
  '#868178 on #fbf9f4',
  '#868178 on #f3f0e9',
  '#7d7b78 on #1a1918',
  '#7d7b78 on #232221',
  '#bebab1 on #ece8df',
  '#4c4a48 on #232221',
]);

const NEW_COLOURS_MS = 100;

type Finding = Pick<NodeResult, 'target' | 'html' | 'any'> & { rule: string; isExempt: boolean };

/** Runs in the page. */
async function audit(rules: string[] | null): Promise<Finding[]> {
  const { axe } = globalThis as unknown as { axe: typeof import('axe-core') };
  const { violations }: AxeResults = await axe.run(document, {
    resultTypes: ['violations'],
    ...(rules && { runOnly: rules }),
  });
  const textsIn = (node: Node): string[] => {
    if (node.nodeType === Node.TEXT_NODE) return [node.textContent!.trim().toLowerCase()];
    return (node as Element).ariaHidden === 'true' ? [] : [...node.childNodes].flatMap(textsIn);
  };

  const exemptions: Record<string, (element: Element) => boolean> = {
    // words in a drawing, and on a button that takes no press now
    'color-contrast': (element) => element.closest('[aria-hidden=true], [aria-busy=true]') !== null,
    // the rule joins the texts of a control without a blank between them, and misses that in its name
    'label-content-name-mismatch': (element) => {
      const name = element.getAttribute('aria-label')!.toLowerCase();
      return textsIn(element).every((text) => name.includes(text));
    },
  };
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) =>
      nodes.map(({ target, html, any }) => ({
        rule: id,
        target,
        html,
        any,
        isExempt: exemptions[id]?.(document.querySelector(String(target))!) ?? false,
      })),
    );
}

function describeFinding({ rule, html, any }: Finding): string {
  if (rule !== 'color-contrast') return `${rule}: ${html}`;
  const { fgColor, bgColor } = any[0]!.data as { fgColor: string; bgColor: string };
  return `${fgColor} on ${bgColor}`;
}

/** What keeps somebody from using the page by ear, by keyboard or with weak eyes, in both colour schemes. */
export async function findBarriers(page: Page): Promise<string[]> {
  await page.evaluate(SOURCE);
  const find = async (rules: string[] | null) => {
    const findings = (await page.evaluate(audit, rules)).filter(({ isExempt }) => !isExempt);
    return [...new Set(findings.map(describeFinding))].filter((finding) => !FIXED_COLOURS.has(finding));
  };
  const barriers: string[] = [];
  for (const [colorScheme, rules] of [
    ['light', null],
    ['dark', ['color-contrast', 'link-in-text-block']], // nothing else depends on the colours
  ] as const) {
    await page.emulateMedia({ colorScheme });
    await settle(page, colorScheme === 'light' ? undefined : NEW_COLOURS_MS);
    let found = await find(rules && [...rules]);
    if (found.length > 0) {
      // a part may just have been fading in
      await settle(page);
      found = await find(rules && [...rules]);
    }
    barriers.push(...found.map((finding) => `${colorScheme}: ${finding}`));
  }
  return barriers;
}

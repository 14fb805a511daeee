// What the printers have in common. Lines of 0.925; a part that is missing is dashed.
export const LINE = 'stroke-width="0.925" stroke-linejoin="round" stroke-linecap="round"';
export const DETAIL = 'stroke-width="0.616667" stroke-linecap="round"';
export const dashedOn = (flag: string) => `${LINE}{?${flag}: stroke-dasharray="1.85 1.85"|}`;

type Bay = 'bay1' | 'bay2';

/** A resin cartridge that stands in the top of the printer, by its left edge. */
export const cartridgeAt = (x: number, bay: Bay) => `<g fill="{F:${bay}}" stroke="{L:${bay}}" ${dashedOn(bay)}>
<path d="M${x} 36V16.5H${x + 25}V36"/>
<path d="M${x + 3} 10H${x + 22}Q${x + 25} 10 ${x + 25} 13V16.5H${x}V13Q${x} 10 ${x + 3} 10Z"/>
</g>`;

/** The pump that takes its place. */
export const pumpAt = (
  x: number,
  bay: Bay,
) => `<g transform="translate(${x}) scale(0.30833333333333335)" fill="{F:${bay}}" stroke="{L:${bay}}" stroke-linejoin="round" stroke-linecap="round">
<path d="M-4 117V40Q-4 28 8 28H72Q84 28 84 40V117" stroke-width="3"{?${bay}: stroke-dasharray="6 6"|}/>
<path d="M22 28V18Q22 12 28 12H52Q58 12 58 18V28" stroke-width="3"{?${bay}: stroke-dasharray="6 6"|}/>
<path d="M55 58A15 15 0 1 1 25 58A15 15 0 1 1 55 58Z" stroke-width="2"/>
<path d="M40 49Q47 57 47 61A7 7 0 0 1 33 61Q33 57 40 49Z" fill="{L:${bay}}" stroke="none"/>
</g>`;

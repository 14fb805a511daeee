/*
 * Holds the drawing of the tavocielomax model, which has two bays that show a cartridge or a pump
 * independently of each other. As the door is painted over the other parts, their lower ends and
 * the guide lines need no exact cut: what lies outside the window disappears behind it.
 */
import { cartridgeAt, dashedOn, DETAIL, LINE, pumpAt } from './artPieces';
import type { ArtTemplate } from './artTemplate';

/**
 * An open path that body and door each finish in their own way, so a change here moves both.
 */
const SHELL = 'M14 66Q14 28 52 28H106Q144 28 144 66';
/**
 * Must stay closed and inside the shell: the door uses it as a second outline, which evenodd turns
 * into a hole.
 */
const WINDOW = 'M23.5 68Q23.5 38 53.5 38H104.5Q134.5 38 134.5 68V120Q134.5 126 128.5 126H29.5Q23.5 126 23.5 120Z';

/**
 * The view box starts at 4.92 because the shell runs from 14 to 144: its middle, 79, then falls
 * almost on the middle of the box, 4.92 + 74 = 78.92.
 */
export const TAVOCIELOMAX_ART: ArtTemplate = {
  viewBox: '4.92 -0.15 148 198',
  fragments: {
    body: `<g stroke="{stroke}" ${LINE}>
<path d="M29 185V189H41V185M117 185V189H129V185" fill="{bg}"/>
<path d="${SHELL}V176.5Q144 186 134.5 186H23.5Q14 186 14 176.5Z" fill="{bg}"/>
<path d="M41 44V106M50 40V106M108 40V106M117 44V106M45.5 41V106M112.5 41V106"/>
<path d="M31 126V122.5H127V126"/>
<path d="M60 151.5H98Q101.5 151.5 101.5 155V168Q101.5 171.5 98 171.5H60Q56.5 171.5 56.5 168V155Q56.5 151.5 60 151.5Z"/>
<path d="M71.5 161.5A4.75 4.75 0 1 1 66.75 156.75M77 159.2H95.5M77 163.8H88"/>
</g>`,
    tank: `<g fill="{F:tank}" stroke="{L:tank}">
<path d="M37 105H121Q123 105 123 107V120.5Q123 122.5 121 122.5H37Q35 122.5 35 120.5V107Q35 105 37 105Z" ${dashedOn('tank')}/>
<path d="M45.5 111.5H112.5Q114 111.5 114 113V115Q114 116.5 112.5 116.5H45.5Q44 116.5 44 115V113Q44 111.5 45.5 111.5ZM60 111.5V108.5H66V111.5M92 111.5V108.5H98V111.5" ${dashedOn('mixer')}/>
</g>`,
    platform: `<g fill="{bg}" stroke="{stroke}" ${LINE}>
<path d="M38.5 55H52.5V67H38.5ZM105.5 55H119.5V67H105.5Z"/>
<path d="M52.5 58.5H105.5V63.5H52.5Z"/>
</g>
<g fill="{F:platform}" stroke="{L:platform}" ${dashedOn('platform')}>
<path d="M65 72V67.5Q65 63.5 69 63.5H89Q93 63.5 93 67.5V72"/>
<path d="M41.5 72H116.5Q118 72 118 73.5V79.5Q118 81 116.5 81H41.5Q40 81 40 79.5V73.5Q40 72 41.5 72Z"/>
</g>`,
    cartridge1: cartridgeAt(49, 'bay1'),
    pump1: pumpAt(49, 'bay1'),
    cartridge2: cartridgeAt(84, 'bay2'),
    pump2: pumpAt(84, 'bay2'),
    door: `<path d="${SHELL}V131Q79 148.5 14 131Z${WINDOW}" fill="{bg}" fill-rule="evenodd"/>
<g stroke="{stroke}">
<path d="M14 131Q79 148.5 144 131" ${LINE}/>
<path d="${WINDOW}" ${LINE}/>
<path d="M30 84V68Q30 54 40 48M30 92V89" ${DETAIL}/>
<path d="M138 76H140.5V102H138Z" fill="{bg}" ${LINE}/>
<path d="M14 131V66Q14 28 52 28H106Q144 28 144 66V131" ${LINE}/>
</g>`,
  },
  // Bays count from 1, as in the layer names, with bay 1 at x 49 and bay 2 at x 84. The two do not
  // overlap, so their order is free, but the door has to stay last.
  order: (isPump) => [
    'body',
    'tank',
    'platform',
    isPump(2) ? 'pump2' : 'cartridge2',
    isPump(1) ? 'pump1' : 'cartridge1',
    'door',
  ],
};

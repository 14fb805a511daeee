/*
 * Holds the drawing of the tavocielo model as SVG fragments, with places for the state of its
 * tank, mixer, platform and single bay. The fragments overlap on purpose: the cover is painted
 * over the rest and leaves a hole through which the inside shows.
 */
import { cartridgeAt, dashedOn, DETAIL, LINE, pumpAt } from './artPieces';
import type { ArtTemplate } from './artTemplate';

/**
 * Left open at both sides, so that the body can continue it down to 176.5 and the cover down to
 * 129.
 */
const SHELL = 'M21 62.5Q21 28 55.5 28H92.5Q127 28 127 62.5';
/**
 * Closed, since it serves twice: as the hole in the cover, by the evenodd rule, and as the line
 * around that hole.
 */
const WINDOW = 'M30.5 64Q30.5 38 56.5 38H91.5Q117.5 38 117.5 64V118Q117.5 124 111.5 124H36.5Q30.5 124 30.5 118Z';

export const TAVOCIELO_ART: ArtTemplate = {
  viewBox: '0 0 148 197.333',
  fragments: {
    body: `<g stroke="{stroke}" ${LINE}>
<path d="M34 185V189H46V185M102 185V189H114V185" fill="{bg}"/>
<path d="${SHELL}V176.5Q127 186 117.5 186H30.5Q21 186 21 176.5Z" fill="{bg}"/>
<path d="M66 38V104M82 38V104M69.5 38V104M78.5 38V104"/>
<path d="M36 124V120.5H112V124"/>
<path d="M57 151.5H91Q94.5 151.5 94.5 155V168Q94.5 171.5 91 171.5H57Q53.5 171.5 53.5 168V155Q53.5 151.5 57 151.5Z"/>
<path d="M68.5 161.5A4.75 4.75 0 1 1 63.75 156.75M74 159.2H88.5M74 163.8H83"/>
</g>`,
    tank: `<g fill="{F:tank}" stroke="{L:tank}">
<path d="M42 104H106Q108 104 108 106V118.5Q108 120.5 106 120.5H42Q40 120.5 40 118.5V106Q40 104 42 104Z" ${dashedOn('tank')}/>
<path d="M40 112H37.5V117.5H40M108 112H110.5V117.5H108" ${LINE}/>
<path d="M50 110.5H98Q99.5 110.5 99.5 112V113.5Q99.5 115 98 115H50Q48.5 115 48.5 113.5V112Q48.5 110.5 50 110.5ZM71 110.5V107.5H77V110.5" ${dashedOn('mixer')}/>
</g>`,
    platform: `<path d="M63.5 52.5H84.5V66H63.5ZM67 56.5H81" fill="{bg}" stroke="{stroke}" ${LINE}/>
<path d="M49.5 72H98.5Q100 72 100 73.5V79Q100 80.5 98.5 80.5H49.5Q48 80.5 48 79V73.5Q48 72 49.5 72Z" fill="{F:platform}" stroke="{L:platform}" ${dashedOn('platform')}/>
<path d="M60 72V69Q60 66 63 66H85Q88 66 88 69V72" stroke="{L:platform}" ${LINE}/>`,
    cartridge: cartridgeAt(88, 'bay1'),
    pump: pumpAt(88, 'bay1'),
    cover: `<path d="${SHELL}V129Q74 146.5 21 129Z${WINDOW}" fill="{bg}" fill-rule="evenodd"/>
<g stroke="{stroke}">
<path d="M21 129Q74 146.5 127 129" ${LINE}/>
<path d="${WINDOW}" ${LINE}/>
<path d="M67 130.5H81M37 78V64Q37 52 45 47M37 86V83" ${DETAIL}/>
<path d="M21 129V62.5Q21 28 55.5 28H92.5Q127 28 127 62.5V129" ${LINE}/>
</g>`,
  },
  // The cover has to come last. The cartridge ends without a bottom line at y 36, between the top
  // of the shell at 28 and that of the window at 38, where the cover hides it. Bay 2 is not asked
  // for, so its layer has no effect here.
  order: (isPump) => ['body', 'tank', 'platform', isPump(1) ? 'pump' : 'cartridge', 'cover'],
};

import type { ArtTemplate } from './artTemplate';

// Drawn on a larger canvas than the others, so that the same line is 2.23125 wide; dashed it is thinner.
const JOINED = 'stroke-linejoin="round" stroke-linecap="round"';
const LINE = `stroke-width="2.23125" ${JOINED}`;
const dashedOn = (flag: string) =>
  `{?${flag}:stroke-width="1.4875" stroke-dasharray="4.46 4.46"|stroke-width="2.23125"} ${JOINED}`;

const SHELL = 'M48 188Q48 104 132 104H220Q304 104 304 188';
const WINDOW = 'M72 190Q72 128 134 128H218Q280 128 280 190V286Q280 300 266 300H86Q72 300 72 286Z';

export const TAVO_NOOK_ART: ArtTemplate = {
  viewBox: '-2.5 -13.8 357 476',
  fragments: {
    body: `<g stroke="{stroke}" ${LINE}>
<path d="M82 390V400H110V390M242 390V400H270V390" fill="{bg}"/>
<path d="${SHELL}V368Q304 392 280 392H72Q48 392 48 368Z" fill="{bg}"/>
<path d="M158 128V246M194 128V246M167 128V246M185 128V246"/>
<path d="M92 300V292H260V300"/>
<path d="M150 344H202Q210 344 210 352V366Q210 374 202 374H150Q142 374 142 366V352Q142 344 150 344Z"/>
<path d="M152 359H182M152 366H170M152 352H196" stroke-width="1.4875"/>
<path d="M122 357H128V361H122ZM224 357H230V361H224Z" fill="{stroke}"/>
</g>`,
    tank: `<g fill="{F:tank}" stroke="{L:tank}" ${dashedOn('tank')}>
<path d="M103 246H249Q254 246 254 251V287Q254 292 249 292H103Q98 292 98 287V251Q98 246 103 246Z"/>
<path d="M148 262H204Q210 262 210 268V271Q210 277 204 277H148Q142 277 142 271V268Q142 262 148 262Z"/>
</g>`,
    platform: `<path d="M150 150H202V178H150ZM160 160H192" fill="{bg}" stroke="{stroke}" ${LINE}/>
<path d="M144 193V186Q144 178 152 178H200Q208 178 208 186V193" stroke="{L:platform}" stroke-width="1.4875" ${JOINED}{?platform: stroke-dasharray="4.46 4.46"|}/>
<path d="M119 193H233Q237 193 237 197V210Q237 214 233 214H119Q115 214 115 210V197Q115 193 119 193Z" fill="{F:platform}" stroke="{L:platform}" ${dashedOn('platform')}/>`,
    // Ends on the curve of the housing, since no cover is drawn over it.
    cartridge: `<g fill="{F:bay1}" stroke="{L:bay1}" ${dashedOn('bay1')}>
<path d="M208 104V70H268V114Q249 104 220 104Z"/>
<path d="M215 54H261Q268 54 268 61V70H208V61Q208 54 215 54Z"/>
</g>`,
    cover: `<g stroke="{stroke}" ${LINE}>
<path d="${WINDOW}"/>
<path d="M48 312Q176 348 304 312"/>
<path d="M86 228V192Q86 160 106 148M86 248V240" stroke-width="1.4875"/>
</g>`,
  },
  order: () => ['body', 'tank', 'platform', 'cartridge', 'cover'],
};

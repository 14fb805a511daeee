export type ThemeScheme = 'dark' | 'light';

export const ACCENT_VARIANTS = [
  'velmarin',
  'vanguard-violet',
  'vanguard-aqua',
  'vanguard-teal',
  'vanguard-graphite',
] as const;
export type AccentVariant = (typeof ACCENT_VARIANTS)[number];

export function isAccentVariant(value: unknown): value is AccentVariant {
  return (ACCENT_VARIANTS as readonly unknown[]).includes(value);
}

export function isVanguardEdition(value: unknown): value is Exclude<AccentVariant, 'velmarin'> {
  return isAccentVariant(value) && value !== 'velmarin';
}

interface Colourway {
  accent: string;
  /** Fill of a running print's layer progress band. */
  band: string;
  bandBorder: string;
  /** The glow that travels over the band. */
  pulse: string;
}

export const COLOURWAYS: Readonly<Record<AccentVariant, Readonly<Record<ThemeScheme, Colourway>>>> = {
  velmarin: {
    dark: { accent: '#FF762C', band: '#644F42', bandBorder: '#6C584B', pulse: '#FFCD6F' },
    light: { accent: '#FF5A00', band: '#D9C1AD', bandBorder: '#CEB7A4', pulse: '#FFCD6F' },
  },
  'vanguard-violet': {
    dark: { accent: '#B588FF', band: '#5A4A77', bandBorder: '#63537F', pulse: '#EDC3FF' },
    light: { accent: '#A669FD', band: '#C9C2D8', bandBorder: '#BEB8CD', pulse: '#EDC3FF' },
  },
  'vanguard-aqua': {
    dark: { accent: '#63A5FF', band: '#43556F', bandBorder: '#4C5E77', pulse: '#C9D3FF' },
    light: { accent: '#2E89FD', band: '#BBC7D8', bandBorder: '#B1BDCD', pulse: '#C9D3FF' },
  },
  'vanguard-teal': {
    dark: { accent: '#30B9C0', band: '#455859', bandBorder: '#4E6162', pulse: '#A4DFFF' },
    light: { accent: '#0E999F', band: '#A5CFD1', bandBorder: '#A3C3C4', pulse: '#A4DFFF' },
  },
  'vanguard-graphite': {
    dark: { accent: '#A8A49A', band: '#565450', bandBorder: '#5E5C58', pulse: '#DAD5CB' },
    light: { accent: '#8E8A7F', band: '#CAC6BC', bandBorder: '#BEBBB5', pulse: '#DAD5CB' },
  },
};

export const ACCENT_PALETTE = Object.fromEntries(
  ACCENT_VARIANTS.map((variant) => [
    variant,
    { dark: COLOURWAYS[variant].dark.accent, light: COLOURWAYS[variant].light.accent },
  ]),
) as Readonly<Record<AccentVariant, Readonly<Record<ThemeScheme, string>>>>;

type Channels = [red: number, green: number, blue: number];

function channelsOf(hexColour: string): Channels {
  const channelAt = (index: number) => parseInt(hexColour.slice(index, index + 2), 16);
  return [channelAt(1), channelAt(3), channelAt(5)];
}

/** The #RRGGBB colour with the given opacity. */
export function withAlpha(hexColour: string, alpha: number): string {
  return `rgba(${channelsOf(hexColour).join(',')},${alpha})`;
}

/** The #RRGGBB colour that lies `amount` (0 to 1) of the way from `from` to `to`. */
export function mix(from: string, to: string, amount: number): string {
  const end = channelsOf(to);
  const mixed = channelsOf(from).map((start, index) => Math.round(start + (end[index]! - start) * amount));
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`.toUpperCase();
}

// Step 1 is the page end of the scale, step 12 the text end.
const NEUTRALS = {
  dark: {
    s1: '#111110',
    s2: '#1A1918',
    s3: '#232221',
    s4: '#2A2928',
    s5: '#32312F',
    s6: '#3B3A38',
    s7: '#494846',
    s8: '#615F5D',
    s9: '#6E6C69',
    s10: '#7D7B78',
    s11: '#B7B4AF',
    s12: '#F1EEE7',
  },
  light: {
    s1: '#FEFDF9',
    s2: '#FBF9F4',
    s3: '#F3F0E9',
    s4: '#ECE8DF',
    s5: '#E5E1D6',
    s6: '#DDD9CF',
    s7: '#D2CEC4',
    s8: '#BFBBB1',
    s9: '#A39E93',
    s10: '#868178',
    s11: '#666259',
    s12: '#232018',
  },
} as const;

/** The roles that take their colour from the accent's colourway. */
function accentRoles(scheme: ThemeScheme, accentVariant: AccentVariant) {
  const { accent, band, bandBorder, pulse } = COLOURWAYS[accentVariant][scheme];
  return {
    accentVariant,
    accent,
    toggleOn: accent,
    layerBand: band,
    layerBandBorder: bandBorder,
    progressPulse: pulse,
  };
}

/** The roles that depend on the scheme alone. */
function schemeRoles(scheme: ThemeScheme) {
  const neutrals = NEUTRALS[scheme];
  const pick = <Value>(dark: Value, light: Value): Value => (scheme === 'dark' ? dark : light);
  return {
    background: pick('#000000', neutrals.s1),
    backgroundElevated: neutrals.s2,
    card: neutrals.s2,
    cardAlt: neutrals.s2,
    cardInner: neutrals.s2,
    sheetBg: pick(neutrals.s2, neutrals.s1),
    border: neutrals.s4,
    borderStrong: neutrals.s6,
    separator: neutrals.s4,
    text: neutrals.s12,
    textSecondary: neutrals.s11,
    textMuted: neutrals.s10,
    textFaint: neutrals.s10,
    icon: neutrals.s12,
    iconMuted: neutrals.s10,
    onAccent: pick('#111110', '#FEFDF9'),
    inputBg: pick(neutrals.s3, neutrals.s1),
    searchBg: pick(neutrals.s4, neutrals.s3),
    searchPlaceholder: neutrals.s10,
    tabTrackBg: pick(neutrals.s3, neutrals.s4),
    tabActiveBg: neutrals.s1,
    tabActiveBorder: neutrals.s4,
    toggleFill: pick(neutrals.s12, neutrals.s1),
    positive: '#00920F',
    positiveStrong: pick('#10D849', '#0FB23E'),
    positiveSurface: 'rgba(57,249,111,0.2)',
    warning: '#FFB700',
    warningSurface: 'rgba(255,183,0,0.2)',
    danger: '#F93939',
    dangerSurface: 'rgba(249,57,57,0.2)',
    dangerStrong: '#F93939',
    warningText: pick('#FFD25E', '#E1A200'),
    dangerText: pick('#FF2F2F', '#E50000'),
    positiveText: pick('#51DD5F', '#00920F'),
    illustrationReadyFill: pick('#003512', '#92E69E'),
    illustrationReadyLine: pick('#39F96F', '#00920F'),
    illustrationErrorFill: pick('#3A0A0A', '#F5C0C0'),
    illustrationErrorLine: pick('#FF2F2F', '#E50000'),
    inlineNotifAccent: pick('#FFD25E', '#BC8E10'),
    inlineNotifTrack: pick('#2A1900', '#FFF9EA'),
    inlineDangerTrack: pick('#1E1212', '#FFF6F2'),
    layerBandPausing: pick('#645D4A', '#D4C7A7'),
    layerBandPausingBorder: pick('#6C6553', '#C9BD9F'),
    layerBandAborting: pick('#644443', '#D5AFA7'),
    layerBandAbortingBorder: pick('#6C4D4C', '#CAA69F'),
    progressOutline: pick('rgba(255,255,255,0.05)', 'rgba(0,0,0,0.05)'),
    shadow: '#000000',
    shadowOpacity: pick(0.25, 0.05),
    shadowLiftOpacity: pick(0.55, 0.14),
    headerShadow: pick('rgba(0,0,0,0.20)', 'rgba(28,27,26,0.10)'),
    overlay: pick('rgba(0,0,0,0.6)', 'rgba(35,32,24,0.45)'),
    modalScrim: pick('rgba(0,0,0,0.8)', 'rgba(255,255,255,0.8)'),
    statusDotBorder: neutrals.s6,
  };
}

type Widened<Roles> = {
  readonly [Role in keyof Roles]: Roles[Role] extends number
    ? number
    : Role extends 'accentVariant'
      ? AccentVariant
      : string;
};

/** Every colour that a component may use. Shared by all callers and never changed after it is built. */
export type ThemeColors = Widened<(typeof NEUTRALS)['dark']> & { readonly scheme: ThemeScheme } & Widened<
    ReturnType<typeof accentRoles>
  > &
  Widened<ReturnType<typeof schemeRoles>>;

const records = new Map<string, ThemeColors>();

function remembered(key: string, build: () => ThemeColors): ThemeColors {
  const known = records.get(key);
  if (known) {
    return known;
  }
  const built = Object.freeze(build());
  records.set(key, built);
  return built;
}

/**
 * The same inputs always give the same object, so that styles are rebuilt only when the theme changes.
 * A scope accent replaces the accent roles and nothing else.
 */
export function getThemeColors(
  scheme: ThemeScheme,
  accent: AccentVariant = 'velmarin',
  scopeAccent?: AccentVariant,
): ThemeColors {
  const baseKey = `${scheme}:${accent}`;
  const base = remembered(baseKey, () => ({
    ...NEUTRALS[scheme],
    scheme,
    ...accentRoles(scheme, accent),
    ...schemeRoles(scheme),
  }));
  if (!scopeAccent || scopeAccent === accent) {
    return base;
  }
  return remembered(`${baseKey}:scope=${scopeAccent}`, () => ({ ...base, ...accentRoles(scheme, scopeAccent) }));
}

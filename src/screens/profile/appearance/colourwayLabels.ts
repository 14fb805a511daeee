/** The names of the colourways. */
export const COLOURWAY_LABELS = {
  velmarin: 'appearance.default',
  'vanguard-violet': 'profile.vanguardEditionViolet',
  'vanguard-aqua': 'profile.vanguardEditionAqua',
  'vanguard-teal': 'profile.vanguardEditionTeal',
  'vanguard-graphite': 'profile.vanguardEditionGraphite',
} as const;

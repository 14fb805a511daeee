// The rows of src/, top to bottom: a file imports from its own row or from rows below it, and never in a circle.
const ROWS = [
  ['app'],
  ['screens'],
  ['notifications'],
  ['prints'],
  ['printer'],
  ['media'],
  ['realtime'],
  ['skyhub'],
  ['ui'],
  ['session', 'telemetry', 'i18n'],
  ['protocol'],
  ['platform'],
  ['lib'],
  ['config'],
];

const folder = (names) => `^src/(${names.join('|')})(/|\\.ts$)`;
const directions = ROWS.slice(1).map((row, index) => ({
  name: `${row.join('-')}-imports-upwards`,
  severity: 'error',
  from: { path: folder(row), pathNot: '\\.test\\.tsx?$' },
  to: { path: folder(ROWS.slice(0, index + 1).flat()) },
}));

module.exports = {
  forbidden: [
    ...directions,
    {
      name: 'no-circle',
      severity: 'error',
      from: { path: '^(src|localcloud)' },
      to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } },
    },
    {
      name: 'screens-apart',
      comment: 'What two screens share moves down to its subject. The game is no screen but a popup with a folder.',
      severity: 'error',
      from: { path: '^src/screens/([^/]+)/' },
      to: { path: '^src/screens/', pathNot: '^src/screens/($1|game)/' },
    },
    {
      name: 'app-without-localcloud',
      severity: 'error',
      from: { path: '^src/', pathNot: '(\\.test\\.tsx?|/testBroker\\.ts)$' },
      to: { path: '^(localcloud|e2e|scripts)/' },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '(^|/)node_modules/' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
  },
};

const preset = require('jest-expo/android/jest-preset');

const esModules = [
  '.pnpm',
  'react-native',
  '@react-native',
  'expo',
  '@expo',
  '@react-navigation',
  '@sentry/react-native',
  'standard-navigation',
  '@gorhom',
  'lucide-react-native',
  '@noble',
];

const SCRIPTS = '\\.[jt]sx?$';
const [babelJest, babelOptions] = preset.transform[SCRIPTS];

module.exports = {
  ...preset,
  transform: {
    ...preset.transform,
    // as the phone's build is compiled; without an engine, Babel rewrites every class and async function
    [SCRIPTS]: [babelJest, { ...babelOptions, caller: { ...babelOptions.caller, engine: 'hermes' } }],
  },
  // The keys for real brokers are worked out with it, and Jest's own global is slow to look up.
  sandboxInjectedGlobals: ['Float64Array'],
  // Tests with a real broker or service wait for its answers, on a machine that runs all other steps meanwhile.
  testTimeout: 30_000,
  testMatch: ['<rootDir>/(src|localcloud|scripts)/**/*.test.{ts,tsx}'],
  setupFiles: ['<rootDir>/jest/nodeGlobals.js', ...preset.setupFiles, '<rootDir>/jest/setup.js'],
  // a file beside its phone twin that ends in .jest.ts stands in for a device library that cannot load in Node
  moduleFileExtensions: ['jest.ts', 'jest.tsx', ...preset.moduleFileExtensions],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    '^lucide-react-native/icons/(.*)$': '<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js',
  },
  transformIgnorePatterns: [
    `/node_modules/(?!(${esModules.join('|')}))`,
    '/node_modules/react-native-reanimated/plugin/',
    '/node_modules/@react-native/babel-preset/',
  ],
};

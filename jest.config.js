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
  '@nats-io',
  '@bufbuild',
];

module.exports = {
  ...preset,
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

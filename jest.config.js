// Requests go over the network for real, through Node's own fetch.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';

// Storage, database and random numbers run on Node under test; everything above them is the real thing.
const onNode = {
  '^@/platform/(.*)$': [
    '<rootDir>/src/platform/$1.node.ts',
    '<rootDir>/src/platform/$1.node.tsx',
    '<rootDir>/src/platform/$1',
  ],
  '^@/(.*)$': '<rootDir>/src/$1',
};

// Packages that ship only as ES modules, which Jest compiles beside those of React Native.
const { transformIgnorePatterns } = require('jest-expo/android/jest-preset.js');
const compiled = transformIgnorePatterns.map((pattern) =>
  pattern.replace('(?!(', '(?!(uuid|supercluster|kdbush|'),
);

const unit = {
  displayName: 'unit',
  preset: 'jest-expo/android',
  setupFiles: ['<rootDir>/tests/support/serviceAddress.ts', '<rootDir>/tests/support/patience.ts'],
  testMatch: [
    '<rootDir>/src/**/*.test.ts?(x)',
    '<rootDir>/local-service/**/*.test.ts',
    '<rootDir>/tests/**/*.test.ts?(x)',
  ],
  testPathIgnorePatterns: ['/node_modules/', '<rootDir>/tests/journeys/'],
  transformIgnorePatterns: compiled,
  moduleNameMapper: onNode,
};

const journeys = {
  displayName: 'journeys',
  preset: 'jest-expo/node',
  transformIgnorePatterns: compiled,
  moduleNameMapper: onNode,
  testMatch: ['<rootDir>/tests/journeys/**/*.test.ts'],
  testPathIgnorePatterns: ['/node_modules/', '<rootDir>/tests/journeys/speed/'],
  testEnvironment: '<rootDir>/tests/journeys/support/environment.ts',
  globalSetup: '<rootDir>/tests/journeys/support/build.ts',
  setupFilesAfterEnv: ['<rootDir>/tests/journeys/support/setup.ts'],
};

/** What takes the time of a journey runs alone: the others would slow it down. */
const speed = {
  ...journeys,
  displayName: 'speed',
  testMatch: ['<rootDir>/tests/journeys/speed/*.test.ts'],
  testPathIgnorePatterns: ['/node_modules/'],
};

module.exports = {
  projects: [unit, journeys, speed],
  // The first test of a file also compiles what it needs, on a machine that may be busy.
  testTimeout: 60_000,
};

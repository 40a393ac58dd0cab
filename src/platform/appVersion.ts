import Constants from 'expo-constants';

/** The app's version as its build was given it; empty when it was given none. */
export const appVersion = Constants.expoConfig?.version ?? '';

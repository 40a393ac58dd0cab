import { readFileSync, statSync } from 'node:fs';
import configure from '../app.config.js';

/**
 * Looks for what app.json and the settings ask of the native project in the one that `expo prebuild` has made. Nobody here
 * runs it: a part that is missing would show on people's phones alone.
 */
const APP = 'android/app';
const MAIN = `${APP}/src/main`;
const manifest = readFileSync(`${MAIN}/AndroidManifest.xml`, 'utf8');
const mainWindow = readFileSync(`${MAIN}/java/com/sorimo/app/MainActivity.kt`, 'utf8');
const build = readFileSync(`${APP}/build.gradle`, 'utf8');
const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
const codeOf = (version) => configure({ config: { version } }).android.versionCode;
const VERSIONS = ['0.3.0', '0.3.1', '0.4.0', '0.9.12', '0.10.0', '1.0.0', '1.0.1', '999.999.999'];
const [, changes = ''] = /android:name="\.MainActivity" android:configChanges="([^"]+)"/.exec(manifest) ?? [];

const PARTS = {
  'an icon of its own for notifications':
    manifest.includes(
      'expo.modules.notifications.default_notification_icon" android:resource="@drawable/notification_icon"',
    ) && statSync(`${MAIN}/res/drawable-xhdpi/notification_icon.png`, { throwIfNoEntry: false })?.size > 0,
  'the block of "display over other apps"': manifest.includes(
    '"android.permission.SYSTEM_ALERT_WINDOW" tools:node="remove"',
  ),
  'a window that stays through a change of letters, display and language': [
    'fontScale',
    'density',
    'locale',
    'layoutDirection',
  ].every((change) => changes.split('|').includes(change)),
  'a restored window that drops its first link and takes later ones':
    /\(intent: \S+Intent\) \{\s+setIntent\(intent\)/.test(mainWindow) &&
    /if \(savedInstanceState != null \|\| isFromHistory\) setIntent\([^}]+super\.onCreate\(/.test(mainWindow),
  'the Firebase file that pushes need, with its plugin':
    statSync(`${APP}/google-services.json`, { throwIfNoEntry: false }) !== undefined &&
    build.includes("apply plugin: 'com.google.gms.google-services'") &&
    readFileSync('android/build.gradle', 'utf8').includes("classpath 'com.google.gms:google-services:"),
  'a version code that grows with the version':
    build.includes(`versionCode ${codeOf(version)}\n`) &&
    VERSIONS.every((later, place) => place === 0 || codeOf(later) > codeOf(VERSIONS[place - 1])) &&
    codeOf(VERSIONS.at(-1)) <= 2_100_000_000,
};

const missing = Object.entries(PARTS).flatMap(([part, isThere]) => (isThere ? [] : part));
if (missing.length > 0) throw new Error(`The native project lacks ${missing.join('; ')}.`);
console.log(`The native project has ${Object.keys(PARTS).join('; ')}.`);

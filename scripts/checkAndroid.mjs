import { readFileSync, statSync } from 'node:fs';

/**
 * Looks for what app.json asks of the native project in the one that `expo prebuild` has made. Nobody here runs it: a part
 * that is missing would show on people's phones alone.
 */
const MAIN = 'android/app/src/main';
const manifest = readFileSync(`${MAIN}/AndroidManifest.xml`, 'utf8');
const mainWindow = readFileSync(`${MAIN}/java/com/sorimo/app/MainActivity.kt`, 'utf8');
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
    /if \(savedInstanceState != null\) setIntent\([^}]+super\.onCreate\(/.test(mainWindow),
};

const missing = Object.entries(PARTS).flatMap(([part, isThere]) => (isThere ? [] : part));
if (missing.length > 0) throw new Error(`The native project lacks ${missing.join('; ')}.`);
console.log(`The native project has ${Object.keys(PARTS).join('; ')}.`);

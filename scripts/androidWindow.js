const { AndroidConfig, withAndroidManifest, withMainActivity } = require('expo/config-plugins');

/** Letter size, display size and language: for a change of these Android would start the app anew. */
const CHANGES = ['fontScale', 'density', 'locale', 'layoutDirection'];

const ON_CREATE = '  override fun onCreate(savedInstanceState: Bundle?) {\n';

/**
 * A window that Android restores is given its first link or notification again, as is one that opens from the list of
 * recent apps, also after the phone was off. React Native reads no other one there: it drops the first, and keeps each that
 * comes later.
 */
const WITH_INTENTS = `  override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }

${ON_CREATE}    val isFromHistory = intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0
    if (savedInstanceState != null || isFromHistory) setIntent(android.content.Intent())
`;

/** What the app's window does when Android changes or restores it. */
module.exports = (config) => withMainActivity(withAndroidManifest(config, keepWindow), keepIntents);

function keepWindow(project) {
  const window = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults).$;
  const known = window['android:configChanges'].split('|');
  window['android:configChanges'] = [...new Set([...known, ...CHANGES])].join('|');
  return project;
}

function keepIntents(project) {
  const { contents } = project.modResults;
  // The native project of an earlier time has it already.
  if (contents.includes(WITH_INTENTS)) return project;
  if (!contents.includes(ON_CREATE) || contents.includes('onNewIntent'))
    throw new Error('The main window is written in another way: scripts/androidWindow.js has to follow.');
  project.modResults.contents = contents.replace(ON_CREATE, WITH_INTENTS);
  return project;
}

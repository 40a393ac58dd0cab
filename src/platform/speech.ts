import { speak as say, stop } from 'expo-speech';
import { Platform } from 'react-native';

/** Every phone can read aloud; some browsers can't. */
export const speechAvailable = Platform.OS !== 'web' || 'speechSynthesis' in globalThis;

/** Reads a text aloud, a little slower than usual, in place of what is being read. */
export function speak(text: string, language: string): void {
  if (!speechAvailable) return;
  stopSpeaking();
  say(text, { language: language === 'en' ? 'en-US' : 'fr-FR', rate: 0.9 });
}

export function stopSpeaking(): void {
  if (speechAvailable) stop().catch(() => {});
}

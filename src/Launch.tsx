import { type ComponentType, useEffect, useState } from 'react';
import { getDatabase } from '@/db/connection';
import { isRescueUnfinished } from '@/db/files';
import { WaitingPage } from '@/screens/accounts/start/WaitingPage';
import { tidyReplyFiles } from '@/sync/replyFiles';

// On a full phone, opening or rescuing the records may need the room that a reply has left behind.
tidyReplyFiles();

/** What begins before the app: the phone's storage opens the records while this thread still loads the rest. */
export function Launch() {
  const [App, setApp] = useState<ComponentType | null>(null);
  useEffect(() => {
    void openRecords();
    const timer = setTimeout(() => setApp(() => require('./App').App));
    return () => clearTimeout(timer);
  }, []);
  return App ? <App /> : <WaitingPage />;
}

async function openRecords(): Promise<void> {
  try {
    if (!(await isRescueUnfinished())) await getDatabase();
  } catch {
    // The app opens them again, and says what is wrong.
  }
}

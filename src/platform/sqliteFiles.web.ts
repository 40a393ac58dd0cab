import { deleteDatabaseAsync } from 'expo-sqlite';

export const sqlitePath = (name: string): string => name;

/** Only a note that is lost asks for them, and the browser keeps it whole. */
export const listSqlite = (): string[] => [];

export async function deleteSqlite(name: string): Promise<void> {
  for (const ending of ['', '-journal', '-wal']) await deleteDatabaseAsync(name + ending);
}

const NOTE = 'sorimo_files';

export const readFilesNote = async (): Promise<string | null> => localStorage.getItem(NOTE);
export const writeFilesNote = async (text: string): Promise<void> => localStorage.setItem(NOTE, text);

/** Tests that need more than the one database bring their own. */
export const sqlitePath = (name: string): string => name;
export const listSqlite = (): string[] => [];
export async function deleteSqlite(_name: string): Promise<void> {}

export const readFilesNote = async (): Promise<string | null> => null;
export async function writeFilesNote(_text: string): Promise<void> {}

/** A page can't read files by their address. */
export const readOwnFile = async (): Promise<string | null> => null;

/** Nor does it keep any: the document stays where it is. */
export const copyToCache = async (uri: string): Promise<string> => uri;

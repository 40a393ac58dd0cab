export const NO_SESSION = 'Aucune session active.';
export const CONNECTION_FAILED = 'Connexion impossible. Vérifiez votre accès Internet et réessayez.';

/** What a reply's body, or a stored text, stands for; null when it is empty or no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** One field of a reply's body, whatever the body is. Where the reply is declared, its type holds the name to it. */
export const fieldOf = <Reply = Record<string, unknown>>(
  body: unknown,
  name: keyof Reply & string,
): unknown => (body as Record<string, unknown> | null)?.[name] ?? undefined;

/** What other people have typed, as the service passes it on. What is no text counts as empty. */
export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

/**
 * What a reply to a read can't lack: fields that hold something, "list" when it is a list itself, or "anything" where each
 * field may be missing but not all of them.
 */
export type Needs<Data> = Data extends readonly unknown[]
  ? 'list'
  : 'anything' | readonly (keyof Data & string)[];

export function hasAll(body: unknown, needs: 'list' | 'anything' | readonly string[] = []): boolean {
  if (needs === 'list') return Array.isArray(body);
  if (needs === 'anything') return Object.values(body ?? {}).some((value) => value != null);
  return needs.every((name) => fieldOf(body, name) !== undefined);
}

/**
 * Whoever answers in place of a service that is overloaded or has failed gives codes too, but knows nothing of what the
 * request, or an earlier attempt, has done. Taken for a refusal, it would have money paid again. Without a status nobody
 * has answered.
 */
export const isDecision = (status?: number): boolean =>
  status !== undefined && status < 500 && status !== 429;

/** What to tell the user about a refusal: the server's own words where it gives some, in a field that varies. */
export const refusalText = (
  status: number,
  body: unknown,
  field: 'error' | 'errorMessage' = 'error',
): string => String(fieldOf(body, field) ?? `Erreur serveur (${status}).`);

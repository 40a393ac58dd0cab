/** What a screen that is still loosely typed may be opened with. */
export type AnyParams = Record<string, unknown> | undefined;

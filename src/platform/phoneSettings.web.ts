/** A browser has no such page. */
export function openPhoneSettings(): void {}

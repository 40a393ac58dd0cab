/** What an account's password must hold. Anything that is no plain letter and no digit is a special character. */
const RULES = { length: /[\s\S]{6}/, capital: /[A-Z]/, digit: /[0-9]/, sign: /[^A-Za-z0-9]/ };

export type PasswordRule = keyof typeof RULES;

export const missingRules = (password: string): PasswordRule[] =>
  (Object.keys(RULES) as PasswordRule[]).filter((rule) => !RULES[rule].test(password));

export const isPasswordStrongEnough = (password: string): boolean => missingRules(password).length === 0;

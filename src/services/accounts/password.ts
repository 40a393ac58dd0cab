/** What an account's password must hold. Anything that is no plain letter and no digit is a special character. */
export const isPasswordStrongEnough = (password: string): boolean =>
  password.length >= 6 && /[A-Z]/.test(password) && /[0-9]/.test(password) && /[^A-Za-z0-9]/.test(password);

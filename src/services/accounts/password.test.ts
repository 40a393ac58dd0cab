import { isPasswordStrongEnough } from './password';

test.each([
  ['Abc1 d', true],
  ['ABC12é', true],
  ['Abc1!', false],
  ['abc1 d', false],
  ['Éabc1!', false],
  ['Abcd !', false],
  ['Abcd12', false],
])('%p: %p', (password, strong) => {
  expect(isPasswordStrongEnough(password)).toBe(strong);
});

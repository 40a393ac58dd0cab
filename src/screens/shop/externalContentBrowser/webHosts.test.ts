/*
 * Checks the host rules on plain strings: a host matches itself and what lies below it, http is
 * raised to https, and what is not https with a host gives null.
 */
import { isOnHosts, secureAddress, secureHost } from './webHosts';

test.each([
  ['https://videos.example/a', true],
  ['https://m.videos.example/a', true],
  ['https://videos.example.org/a', false],
  ['https://evilvideos.example/a', false],
  ['http://videos.example/a', false],
  ['intent://videos.example#Intent;end', false],
  ['', false],
])('%s belongs to videos.example: %s', (address, expected) => {
  // evilvideos.example ends in the known name but not in a dot and that name, so it does not count
  // as a subdomain.
  expect(isOnHosts(address, ['videos.example'])).toBe(expected);
});

test.each(['http://videos.example/a', 'HTTP://videos.example/a', 'videos.example/a'])(
  '%s is tried over a secure connection',
  (typed) => {
    expect(secureAddress(typed)).toBe('https://videos.example/a');
  },
);

test.each(['javascript:alert(1)', 'file:///data/x', 'https://', 'sorimo'])(
  '%s is never loaded',
  (address) => {
    expect(secureHost(address)).toBeNull();
  },
);

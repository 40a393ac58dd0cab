import { isOnHosts, secureHost } from './webHosts';

test.each([
  ['https://videos.example/a', true],
  ['https://m.videos.example/a', true],
  ['https://videos.example.org/a', false],
  ['https://evilvideos.example/a', false],
  ['http://videos.example/a', false],
  ['intent://videos.example#Intent;end', false],
  ['', false],
])('%s belongs to videos.example: %s', (address, expected) => {
  expect(isOnHosts(address, ['videos.example'])).toBe(expected);
});

test.each(['javascript:alert(1)', 'file:///data/x', 'https://', 'sorimo'])(
  '%s is never loaded',
  (address) => {
    expect(secureHost(address)).toBeNull();
  },
);

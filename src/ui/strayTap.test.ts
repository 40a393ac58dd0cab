import type { GestureResponderEvent } from 'react-native';
import { isStrayTap } from './strayTap';

const at = (timestamp: number, pageX = 100, pageY = 500, pointerType?: string) =>
  ({ nativeEvent: { timestamp, pageX, pageY, pointerType } }) as unknown as GestureResponderEvent;

test.each([
  { name: 'another button in the same place', label: '−', second: at(1150, 105, 495), stray: true },
  { name: 'the same button', label: 'Riz', second: at(1150), stray: true },
  { name: 'a button elsewhere', label: '−', second: at(1150, 100, 560), stray: false },
  { name: 'a button that had time to be read', label: '−', second: at(1400), stray: false },
  { name: 'a mouse', label: '−', second: at(1150, 100, 500, 'mouse'), stray: false },
  { name: 'a screen reader', label: '−', second: undefined, stray: false },
])('after a press on an article, $name: stray is $stray', ({ label, second, stray }) => {
  isStrayTap('elsewhere', at(0, 300, 100));
  expect(isStrayTap('Riz', at(1000))).toBe(false);
  expect(isStrayTap(label, second)).toBe(stray);
});

test('only a button made for it is pressed several times in a row', () => {
  const presses = [2000, 2150, 2300, 2450];
  expect(presses.map((time) => isStrayTap('+', at(time), true))).toEqual([false, false, false, false]);
  // What the last "−" removed has made room for the next line's.
  expect([isStrayTap('−', at(3000)), isStrayTap('−', at(3150), true)]).toEqual([false, true]);
});

test('a finger that goes on tapping presses nothing new until it rests', () => {
  expect(
    [0, 200, 400, 600].map((time) => isStrayTap(time ? 'Envoyer' : 'Encaisser', at(5000 + time))),
  ).toEqual([false, true, true, true]);
  expect(isStrayTap('Envoyer', at(6000))).toBe(false);
});

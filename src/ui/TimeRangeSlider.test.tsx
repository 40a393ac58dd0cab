/*
 * Drags the slider's handles by calling their responder props directly and reads the resulting
 * times from the screen. The table covers rounding, the ends of the day and the smallest distance
 * between the handles.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { I18nProvider } from '@/i18n/I18nProvider';
import { TimeRangeSlider } from './TimeRangeSlider';

/** One point of the way is one minute of the day. */
const WIDTH = 1440 + 22;

/**
 * Holds the range, since the slider shows only what it is given.
 */
function Hours({ from, to }: { from: number; to: number }) {
  const [[start, end], setRange] = useState([from, to] as const);
  return <TimeRangeSlider startMinutes={start} endMinutes={end} onChange={(...range) => setRange(range)} />;
}

function drag(handle: 'Début' | 'Fin', distance: number) {
  const { props } = screen.getByLabelText(handle);
  const at = (way: number) => ({ nativeEvent: { pageX: 100 + way, pageY: 200 } });
  // Looks the handle up again, because a render may have replaced its callbacks.
  const move = (way: number) => act(() => screen.getByLabelText(handle).props.onResponderMove(at(way)));
  props.onStartShouldSetResponderCapture(at(0));
  expect(props.onMoveShouldSetResponder(at(distance / 2))).toBe(true);
  act(() => props.onResponderGrant(at(distance / 2)));
  move(distance);
}

// From 600, -113 gives 487, nearer to 480 (08:00); -112 gives 488, nearer to 495 (08:15).
test.each([
  ['Début', 600, 900, -113, '08:00 15:00'],
  ['Début', 600, 900, -112, '08:15 15:00'],
  ['Début', 600, 900, 1000, '14:45 15:00'],
  ['Début', 600, 900, -2000, '00:00 15:00'],
  ['Fin', 600, 900, 2000, '10:00 24:00'],
  ['Fin', 600, 615, -300, '10:00 10:15'],
] as const)('%s of %i to %i dragged by %i gives %s', (handle, from, to, distance, range) => {
  render(
    <I18nProvider>
      <Hours from={from} to={to} />
    </I18nProvider>,
  );
  // Nothing is measured in a test, and without a width the handles are not drawn.
  fireEvent(screen.getByTestId('track'), 'layout', { nativeEvent: { layout: { width: WIDTH } } });
  drag(handle, distance);
  const [start, end] = range.split(' ');
  expect(screen.getByText(start!)).toBeTruthy();
  expect(screen.getByText(end!)).toBeTruthy();
});

import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { PinPad } from './PinPad';

function Typed({ onChange }: { onChange: (pin: string) => void }) {
  const [pin, setPin] = useState('');
  const change = (next: string) => {
    setPin(next);
    onChange(next);
  };
  return <PinPad value={pin} onChange={change} />;
}

test('six digits are taken, also the same one twice at once, and no seventh', () => {
  const onChange = jest.fn();
  render(<Typed onChange={onChange} />);
  for (const key of ['1', '1', '1', '4', '5', '6', '7', 'Effacer', '8']) {
    fireEvent.press(screen.getByRole('button', { name: key }));
  }
  expect(onChange.mock.calls.flat().slice(-3)).toEqual(['111456', '11145', '111458']);
  expect(onChange).toHaveBeenCalledTimes(8);
});

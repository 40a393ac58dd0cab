import { render } from '@testing-library/react-native';
import { Text } from 'react-native';
import { LongList } from './LongList';

test('a change around the rows does not draw them again', () => {
  const Row = jest.fn(({ name }: { name: string }) => <Text>{name}</Text>);
  const names = ['Riz', 'Sucre', 'Sel'];
  const renderRow = ({ item }: { item: string }) => <Row name={item} />;
  const list = (title: string) => (
    <LongList data={names} renderItem={renderRow} ListHeaderComponent={<Text>{title}</Text>} />
  );
  const { rerender, getByText } = render(list('Articles'));
  rerender(list('3 articles'));
  expect(getByText('3 articles')).toBeTruthy();
  expect(Row).toHaveBeenCalledTimes(names.length);
});

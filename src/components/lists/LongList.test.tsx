import { render } from '@testing-library/react-native';
import { Text, View } from 'react-native';
import { LongList } from './LongList';

test('the size of an entry may be told after the entry has gone', () => {
  const list = (entries: string[]) => (
    <LongList data={entries} renderItem={({ item }) => <Text>{item}</Text>} />
  );
  const { UNSAFE_root, getByText, queryByText, rerender } = render(list(['A', 'B', 'C']));
  const places = UNSAFE_root.findAllByType(View).filter(({ props }) => props.onLayout);
  const tellSize = places.at(-1)?.props.onLayout;
  rerender(list(['A']));
  expect(queryByText('C')).toBeNull();
  tellSize({ nativeEvent: { layout: { width: 300, height: 40 } } });
  expect(getByText('A')).toBeTruthy();
});

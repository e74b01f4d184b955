import { Text } from 'react-native';
import { features } from './features';
import { install } from './install';

install(features);

export function App() {
  return <Text>Sovelan</Text>;
}

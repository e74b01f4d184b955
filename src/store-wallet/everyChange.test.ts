import { dataOf, testChanges } from '../testChanges';
import { getSpin, spinsQuery } from './requests';

const spins = dataOf(
  () => spinsQuery,
  (left) => [left],
);

testChanges({ 'Reward/getSpin': [spins, getSpin] });

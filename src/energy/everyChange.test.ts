import { extraOf, rootExtraOf } from '../device/records/extraOf';
import { dataOf, inAllDevices, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import {
  addElectricityRate,
  lockOnAppATM,
  pricingQuery,
  setElectricCostLimit,
  setMultiplier,
  TYPE_ELECTRIC_RATE_CUSTOM,
  updateATM,
} from './requests';

const breaker = () => deviceOf('Main breaker');
const pricing = dataOf(
  () => pricingQuery(breaker().root_id),
  ({ electricity_group_id: group }) => [group],
);
const extra = inAllDevices((device) => {
  const { limit_power, lock_on_app } = extraOf(device);
  const { multiplier, graph_time_start } = rootExtraOf(device);
  return `${device.name} ${[limit_power, lock_on_app, multiplier, graph_time_start].map(String)}`;
});

testChanges({
  'Electric/addRate': [
    pricing,
    () => addElectricityRate(breaker().root_id, 3000, TYPE_ELECTRIC_RATE_CUSTOM),
  ],
  'Electric/setCostLimit': [extra, () => setElectricCostLimit(breaker(), 250, '1')],
  'Electric/lockOnApp': [extra, () => lockOnAppATM(breaker(), '1')],
  'Electric/updateConfig': [extra, () => updateATM(breaker(), '2', 15, '14')],
  'Electric/updateConfig: multiplier': [extra, () => setMultiplier(breaker(), 2)],
});

import * as kind from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { getDefaultPropertiesParamsAC, getRootTypeIR, type RemoteKey } from './remotes';

const remote = (root_type: string, hub?: string, keys: Record<string, unknown> = {}) =>
  ({
    root_type,
    irchild_root_id: hub && { value: hub },
    remote: Object.entries(keys).map(
      ([key_name, value]): RemoteKey => ({
        key_name,
        key_value: typeof value === 'string' ? value : JSON.stringify(value),
      }),
    ),
  }) as DeviceRecord;

test.each([
  [kind.ROOT_TYPE_IR_CHILD, 'irwifi-01', kind.ROOT_TYPE_IR_WIFI],
  [kind.ROOT_TYPE_IR_CHILD_V2, 'irwifi2-01', kind.ROOT_TYPE_IR_WIFI_V2],
  [kind.ROOT_TYPE_IR_CHILD_V2, 'fanoemir-01', kind.ROOT_TYPE_FAN_OEM_IR],
  [kind.ROOT_TYPE_FAN_OEM_AC, undefined, kind.ROOT_TYPE_FAN_OEM_AC],
  [kind.ROOT_TYPE_IR_CHILD, undefined, null],
  [kind.ROOT_TYPE_WALL_SWITCH, undefined, undefined],
])('%s behind %s is commanded as %s', (type, hub, expected) =>
  expect(getRootTypeIR(remote(type, hub))).toBe(expected),
);

test('an air-conditioner starts cool, with its fan on its own', () => {
  const keys = {
    mode: [
      { name: 'dry', code: 4 },
      { name: 'cool', code: 1 },
    ],
    fan: [{ name: 'low', code: 3 }],
    swingv: [
      { name: 'up', code: 2 },
      { name: 'auto', code: 0 },
    ],
    temp_min: '16',
    temp_max: '30',
  };
  const start = (more = {}) =>
    getDefaultPropertiesParamsAC(remote('irchild', 'x', { ...keys, ...more }));
  expect(start()).toEqual({ mode: 1, fan: 3, swingV: 0, temp: 25, tempMin: 16, tempMax: 30 });
  expect(() => start({ fan: 'none' })).toThrow();
  expect(() => start({ temp_max: '' })).toThrow();
});

import * as kinds from '../../app/constants/kinds';
import { app } from '../../app/feature';
import { addFlashHost } from '../../app/flash';
import { fieldsOf } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { slice } from '../../app/slice';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { answerQuestions } from '../../device/ask';
import { device as deviceFeature } from '../../device/feature';
import { BlindCmd } from '../../device/frames/BlindCmd';
import { getDeviceById } from '../../device/lookup';
import { MQTTControl } from '../../device/mqtt/send';
import { type DeviceAction, tellSetting } from '../../device/settings';
import { setRoom } from '../../device/slices/room';
import { install } from '../../install';
import { gates } from '../feature';
import { getBlindOpenText, isDirectionLeftBlind } from './blind';
import { closeBlind, moveBlind, openBlind, stopBlind } from './commands';
import { handlerResponseBlind } from './replies';
import { blindRows } from './rows';
import { forgetPartner, handleAddBlindSide } from './settings';

const user = slice({ id: 15, token_id: 't' }, {});
const banners: string[] = [];
const send = jest.spyOn(MQTTControl, 'send').mockReturnValue(true);
const post = jest.spyOn(RequestClient, 'post');

beforeAll(() => {
  install([app, deviceFeature, gates, { slices: { user } }]);
  setI18nConfig('en');
  addFlashHost({ show: ({ description }) => void banners.push(description) });
});
beforeEach(() => {
  jest.useFakeTimers();
  banners.length = 0;
  send.mockClear();
  post.mockReset().mockResolvedValue({ status: 1, data: null });
});

const CURTAIN = kinds.ROOT_TYPE_CURTAIN_CONTROLLER;
const record = (more: Partial<DeviceRecord> = {}) =>
  ({
    ...{ id: '1', root_id: 'r1', root_type: CURTAIN, name: 'Curtain', device_role: '1', status: 1 },
    ...{ topicsub: 'u/1', topicpub: 'u/1/ok', version: '230405', ...more },
  }) as DeviceRecord;
const show = (...devices: DeviceRecord[]) =>
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices }]));
const now = (id = '1') => getDeviceById(id) as DeviceRecord;

/** What a reply changes in the record, and what the person is told. */
function after(frame: object, before: Partial<DeviceRecord> = {}) {
  show(record(before));
  const known = { ...now() };
  appStore.dispatch(handlerResponseBlind(now(), frame as never));
  jest.runAllTimers();
  const told = Object.entries(now()).filter(([field, value]) => fieldsOf(known)[field] !== value);
  return [Object.fromEntries(told), ...banners];
}

const REFUSED = 'Your settings could not be saved. Please try again.';

test.each<[string, object, Partial<DeviceRecord>, unknown[]]>([
  ['a position', { [CURTAIN]: 3, pcn: 0 }, { status: 2, percent: 9 }, [{ status: 1, percent: 0 }]],
  ['a stop without position', { [CURTAIN]: 2 }, { percent: 40 }, [{}]],
  ['a code as text', { [CURTAIN]: '5', pcn: 12 }, {}, [{ percent: 12 }]],
  ['the bell', { [CURTAIN]: 6, u: 15, result: 1, buzz: 1 }, {}, [{ buzz: 1 }]],
  ['the bell of somebody else', { [CURTAIN]: 6, u: 16, result: 1, buzz: 1 }, {}, [{}]],
  ['a refused bell', { [CURTAIN]: 6, u: 15, result: 0 }, { buzz: 1 }, [{}]],
  ['a refused type', { [CURTAIN]: 8, u: '15', result: 0, type: 2 }, {}, [{}]],
  ['learning begun', { [CURTAIN]: 10, result: 1 }, {}, [{ processLearnRf: 1 }]],
  [
    'no remote heard',
    { [CURTAIN]: 10, result: 3 },
    {},
    [{ processLearnRf: 3 }, 'No remote was heard. Please try again.'],
  ],
  ['its buttons', { [CURTAIN]: 11, result: 1, reverse_rf: 1 }, {}, [{ reverse_rf: 1 }]],
  ['speed', { [CURTAIN]: 19, speed: 90 }, {}, [{ speed: 90 }]],
  ['a refused speed', { [CURTAIN]: 18, u: 15, result: 0 }, { speed: 50 }, [{}]],
  ['a step of the measuring', { [CURTAIN]: 9, result: 1 }, {}, [{}]],
  ['a name from the prototype', { [CURTAIN]: 'constructor' }, {}, [{}]],
])('%s', (_, frame, before, expected) => expect(after(frame, before)).toEqual(expected));

test('the length that was asked for is measured, or not', async () => {
  const measuring = blindRows.find((row) => 'order' in row && row.text === 'blind.measureAgain');
  const measured = async (result: number) => {
    banners.length = 0;
    show(record());
    const done = tellSetting(record(), BlindCmd.getCmdWidthBlind(CURTAIN), {
      ...(measuring as DeviceAction).answer,
      send: () => true,
    });
    for (const word of [1, result])
      answerQuestions({
        ...{ device: now(), devices: [now()], road: 'mqtt', topic: '' },
        frame: { [CURTAIN]: 6, result: word },
      });
    return [await done, ...banners];
  };
  expect([await measured(2), await measured(0)]).toEqual([[true], [false, REFUSED]]);
});

describe('commands', () => {
  const sent = (act: (device: DeviceRecord) => void, more: Partial<DeviceRecord> = {}) => {
    act(record(more));
    return send.mock.calls.map(([, command]) => command);
  };
  const old = { version: '210410', root_type: kinds.ROOT_TYPE_BLIND };
  test('name the kind, and older firmware is told a position', () => {
    const all = [
      ...[() => sent(openBlind), () => sent(closeBlind), () => sent(stopBlind)],
      () => sent((device) => moveBlind(device, 0)),
      ...[() => sent(openBlind, old), () => sent(closeBlind, old)],
    ].map((act) => {
      send.mockClear();
      return act()[0];
    });
    expect(all).toEqual([
      '{"u":15,"curtain":4,"src":1,"pcn":100}',
      '{"u":15,"curtain":5,"src":1,"pcn":0}',
      '{"u":15,"curtain":2,"src":1}',
      '{"u":15,"curtain":1,"src":1,"pcn":0}',
      '{"u":15,"blind":1,"src":1,"pcn":100}',
      '{"u":15,"blind":1,"src":1,"pcn":0}',
    ]);
  });

  test('need the right', () => {
    const shared = { device_role: '2', permission: '["control"]' };
    const drag = (blind: DeviceRecord) => void moveBlind(blind, 50);
    expect([sent(openBlind, shared), sent(drag, shared)]).toEqual([[], []]);
    const refusal = 'You do not have permission to do this.';
    expect(banners).toEqual([refusal, refusal]);
    expect(sent(openBlind, { ...shared, permission: '["setting_basic"]' })).toHaveLength(1);
  });
});

test('positions in words', () => {
  expect([0, 5, 6, 94, 95, 101, undefined].map(getBlindOpenText)).toEqual([
    'Closed',
    'Closed',
    '6% open',
    '94% open',
    'Open',
    'Closed',
    'Closed',
  ]);
});

test('only a single panel opens to the left', () => {
  const left = { blindwifi_direction: { id: '1', meta_key: 'd', value: '2' } };
  const panels = (value: string) => ({ blindwifi_classify: { id: '2', meta_key: 'c', value } });
  expect(isDirectionLeftBlind(record({ ...left, ...panels('1') }))).toBe(true);
  expect(isDirectionLeftBlind(record({ ...left, ...panels('2') }))).toBe(false);
});

test('a blind that is removed leaves its partner alone, with all else that it has', async () => {
  const links = { isScroll: 1, zelLinks: { a: { 1: 2 } } };
  show(record({ data_extra: links }), record({ id: '2', name: 'Sheer' }));
  await handleAddBlindSide(now(), now('2'));
  expect(now().data_extra).toMatchObject({ id: '2', name: 'Sheer', isMainBlind: true });
  forgetPartner(now('2'));
  await jest.runAllTimersAsync();
  expect(now().data_extra).toEqual(links);

  post.mockRejectedValue('No');
  await expect(handleAddBlindSide(now(), now('2'))).rejects.toBe('No');
  expect(now().data_extra).toEqual(links);
});

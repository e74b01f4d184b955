/**
 * @timeZone Europe/Berlin
 */
import { app } from '../../app/feature';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import { syncServerTime } from '../../app/time/time';
import { setRoom } from '../../device/changes/room';
import type { Frame } from '../../device/family/messages';
import { device as deviceLayer } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { resolveRequests } from '../../device/reach/request';
import { installTransports } from '../../device/reach/transports';
import { houseReducer, setDataHouse } from '../../house/slices/house';
import { install } from '../../install';
import { familyFeature } from '../../testFeature';
import { alarms } from '../feature';
import type { AlarmRecord } from '../records';
import { getDiffTimeQuickAlarm, saveQuickTimer } from './quickTimers';

const account = { slices: { house: houseReducer } };
install([app, deviceLayer, gateways, familyFeature('switches'), alarms, account]);

const socket = {
  id: '1',
  name: 'Heater',
  root_id: 'socketsw-1',
  root_type: 'socketsw',
  type: 'switch',
  index_in_root: '1',
  status: 1,
  topicsub: 'u/15/socketsw-1/1',
  topicpub: 'u/15/socketsw-1/1/ok',
  device_role: '1',
} as DeviceRecord;

/** Saves a quick timer that turns off a device. The server's clock is `ahead` ms ahead of the phone's. */
async function save(minutes: number, ahead = 0, device = socket) {
  appStore.dispatch(
    setDataHouse({ id: 1, name: 'Home', timezone: 'GMT+02:00', rooms: [] } as never),
  );
  appStore.dispatch(setRoom([{ id: '1', name: 'Hall', devices: [device] }]));
  const saved: AlarmRecord[] = [];
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url, body) => {
    syncServerTime(new Date(Date.now() + ahead).toUTCString());
    if (url === ApiUrlTable.urlAddAlarm()) saved.push({ id: 9, ...Object(body) });
    return { status: true, data: [...saved] } as never;
  });
  const saving = saveQuickTimer(device, minutes, 'off');
  await jest.advanceTimersByTimeAsync(1000);
  await saving;
  return saved;
}

beforeEach(() => jest.useFakeTimers({ now: Date.parse('2026-10-24T20:00:00Z') }));
afterEach(() => syncServerTime(new Date().toUTCString()));

test('a quick timer runs on time although daylight saving ends on the phone meanwhile', async () => {
  const saved = await save(8 * 60);
  expect(saved).toMatchObject([{ alarm_time: '2026-10-25 06:00' }]);
  expect(saved.map(getDiffTimeQuickAlarm)).toEqual([8 * 3600 - 1]);
});

test("a quick timer runs on time although the phone's clock has jumped", async () => {
  expect(await save(10, -2 * 3_600_000)).toMatchObject([{ alarm_time: '2026-10-24 20:10' }]);
});

test("a switch with a clock runs a quick timer on time although the phone's clock has jumped", async () => {
  const device = { ...socket, root_id: 'kestiswrtc-1', root_type: 'kestiswrtc' };
  const sent: Frame[] = [];
  const send = (_: DeviceRecord, text: string) => {
    const frame: Frame = JSON.parse(text);
    sent.push(frame);
    const reply = { device, devices: [device], frame, topic: '' };
    setTimeout(() => resolveRequests({ ...reply, transport: 'ble' }));
    return true;
  };
  const connectedIds = () => [device.root_id];
  installTransports({
    ble: { connectedIds, send, canLink: () => false, disconnect() {} } as never,
  });
  jest.setSystemTime(Date.now() + 2 * 3_600_000);
  await save(10, -2 * 3_600_000, device);
  expect(sent).toContainEqual(expect.objectContaining({ alarm: '2026-10-24 22:10:00 []' }));
});

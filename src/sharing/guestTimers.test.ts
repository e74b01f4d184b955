import { seal } from '../../simulator/ciphers';
import { alarms, loops } from '../../simulator/server/alarms';
import { type AlertRequest, setAlertHost } from '../app/messages/alert';
import { addFlashHost, type Flash } from '../app/messages/flash';
import { accountOf, deviceOf, rowOf, server, startServer } from '../testServer';
import { endHouseShare } from './houseShare';
import { loadSharedHouses } from './requests';
import { changeRights } from './share';
import { addPeriodsOfUser } from './timeLimits';

let isDown = false;
startServer(({ execute }) => (isDown ? Promise.reject(new Error()) : execute()));

const timer = (id: string, user: string, active = '1', name = 'Garage door') => ({
  id,
  row: rowOf(name),
  alarm_type: 'loop',
  alarm_time: '2026-12-28 07:00:00',
  alarm_week: '[2]',
  value: JSON.stringify({ sdr: 1, u: accountOf(user).id, src: 4 }),
  active,
});

test.each(['without the permission to control it', 'with access hours'])(
  'the owner can delete the timers of a guest %s',
  async (limit) => {
    const { world } = server;
    const [owner, guest] = [accountOf('Lan Tran'), accountOf('Minh Pham')];
    const row = rowOf('Garage door');
    const door = deviceOf('Garage door');
    world.shares.push({ row, owner, guest, rights: ['control', 'alarm'] });
    const timers = alarms(world);
    timers.push(timer('1', 'Minh Pham'), timer('2', 'Lan Tran'), timer('3', 'Minh Pham', '0'));
    const questions: AlertRequest[] = [];
    setAlertHost((question) => questions.push(question));

    const { id, name, phone } = guest;
    if (limit === 'with access hours') {
      const hours = { time_start: '08:00', time_end: '17:00' };
      row.more.limit_use = JSON.stringify([{ ...hours, user: [] }]);
      await addPeriodsOfUser(door, id, [hours]);
    } else
      await changeRights(
        door,
        { id, name, phone, device_role: 2, permission: '["control","alarm"]' } as never,
        ['alarm'],
      );
    await jest.advanceTimersByTimeAsync(1000);
    expect(questions.map(({ message }) => message)).toEqual([
      expect.stringMatching(/Garage door: 07:00, Open$/),
    ]);
    let banner: Flash | undefined;
    const removeHost = addFlashHost({
      show: (flash) => {
        banner = flash;
      },
    });
    isDown = true;
    questions[0]?.buttons.at(-1)?.onPress?.();
    await jest.advanceTimersByTimeAsync(5000);
    isDown = false;
    banner?.step?.onPress();
    await jest.advanceTimersByTimeAsync(1000);
    expect(timers.map((one) => one.id)).toEqual(['2', '3']);
    removeHost();
  },
);

test('the owner can delete the timers of a former member, except for devices that they keep', async () => {
  const { world } = server;
  const [owner, guest] = [accountOf('Lan Tran'), accountOf('Minh Pham')];
  const [house] = world.houses;
  house?.members.push({ id: 900, account: guest, permission: 1, isPending: false });
  const rights = ['control'];
  world.shares.push({ row: rowOf('Desk lamp'), owner, guest, rights });
  world.shares.push({ row: rowOf('Printer'), owner, guest, rights: ['history'] });
  const timers = alarms(world);
  const names = ['Desk lamp', 'Printer', 'Worktop'];
  for (const name of names) {
    const value = { [rowOf(name).device.model.kind]: 0, u: guest.id, action: 1 };
    timers.push({ ...timer(name, guest.name, '1', name), value: JSON.stringify(value) });
  }
  const cycle = (id: string, name: string) => {
    const command = JSON.stringify({ u: accountOf(name).id, wallsw3: 40 });
    const row = rowOf('Worktop');
    const value_start = seal(command, row.device.keys).toString('base64');
    const times = { time_start: '2026-12-28 08:00', time_end: '2026-12-28 09:00' };
    const seconds = { time_turn_on: '60', time_turn_off: '60' };
    return { id, row, fields: { type: 'loop', ...times, ...seconds, value_start } };
  };
  loops(world).push(cycle('1', 'Minh Pham'), cycle('2', 'Lan Tran'));
  const questions: AlertRequest[] = [];
  setAlertHost((question) => questions.push(question));

  const share = (await loadSharedHouses()).find(({ phone }) => phone === guest.phone);
  const ending = endHouseShare(share as never);
  await jest.advanceTimersByTimeAsync(1000);
  await ending;
  expect(questions.map(({ message }) => message?.split('\n').slice(1).sort())).toEqual([
    ['Printer: 07:00, Turn on', 'Worktop: 07:00, Turn on', 'Worktop: Cycle timer'],
  ]);
  questions[0]?.buttons.at(-1)?.onPress?.();
  await jest.advanceTimersByTimeAsync(1000);
  expect(timers.map(({ id }) => id)).toEqual(['Desk lamp']);
});

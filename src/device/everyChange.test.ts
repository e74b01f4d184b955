import { ROOT_TYPE_CAMERA_2V } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { allRooms, inAllDevices, testChanges } from '../testChanges';
import { accountOf, deviceOf, rowOf, server } from '../testServer';
import { changeDataExtra } from './changes/dataExtra';
import { metaEntry } from './changes/metaEntry';
import { setNotifications, settingNotifyDeviceOff } from './changes/notifications';
import { changeRootExtra } from './changes/rootExtra';
import { addFavouriteDevices } from './house/favourites';
import { changeRoomDevice, updateInfoDevice } from './house/nameAndRoom';
import { extraOf } from './records/extraOf';
import { changeTimeActive, toggleChangeConfirmTurnOnOff } from './settings/channel';
import { saveMeta } from './settings/meta';
import { hiddenDevice } from './settings/relayRole';
import { deleteDeviceRoot, deleteDeviceShare, removeMultiRoot } from './setup/removal';

const lamp = () => deviceOf('Ceiling lamp');
const names = inAllDevices(({ name }) => name);
const places = inAllDevices(({ name, room_name }) => `${name} in ${room_name}`);
const fields = (...names: (keyof DeviceRecord)[]) =>
  inAllDevices((device) => [device.name, ...names.map((name) => device[name])].join(' '));
const numbers = inAllDevices((device) => `${device.name} ${extraOf(device).index}`);
const modes = inAllDevices((device) => `${device.name} ${metaEntry(device, 'click_mode')?.value}`);
const favourites = {
  load: names.load,
  texts: () => [String(appStore.getState().device.deviceSuggest?.map(({ name }) => name))],
};
const otherRoom = () => String(allRooms().find(({ id }) => String(id) !== lamp().room_id)?.id);

testChanges(
  {
    'Device/updateInfo: rename': [names, () => updateInfoDevice(lamp(), { name: 'New lamp' })],
    'Device/updateInfo: move': [
      places,
      () => changeRoomDevice({ ...lamp(), room_id: otherRoom() }),
    ],
    'Device/changeConfirmTurn': [
      fields('confirm_turn'),
      () => toggleChangeConfirmTurnOnOff(lamp().id, 1),
    ],
    'Device/changeNotify: events': [fields('enable_notify'), () => setNotifications(lamp(), true)],
    'Device/changeNotify: offline': [
      fields('notify_offline'),
      () => settingNotifyDeviceOff(lamp().root_id, 1),
    ],
    'Device/changeNotify: offline, without a topic': [
      fields('notify_offline'),
      () => settingNotifyDeviceOff(deviceOf('Driveway camera').root_id, 1),
    ],
    'Device/updateDeviceRoot': [fields('root_extra'), () => changeRootExtra(lamp(), { buzz: 1 })],
    'Device/updateDataExtra': [
      numbers,
      () => changeDataExtra(lamp(), (extra) => Object.assign(extra, { index: 4 })),
    ],
    'Device/addMeta': [modes, () => saveMeta(lamp(), 'click_mode', 5)],
    'Device/resetTimeActive': [fields('timeactive'), () => changeTimeActive(lamp(), '2025-01-02')],
    'Device/hiddenDevice': [
      fields('is_hidden'),
      () => hiddenDevice(deviceOf('House alarm').root_id, 1),
    ],
    'Device/saveSuggest': [favourites, () => addFavouriteDevices([deviceOf('Desk lamp').id])],
    'Device/deleteMultiRoot': [names, () => removeMultiRoot([lamp().root_id])],
    'Device/deleteDeviceShare': [names, () => deleteDeviceShare(deviceOf('Lanterns').id)],
    'Device/deleteDeviceRoot': [names, () => deleteDeviceRoot(lamp().root_id)],
  },
  () => {
    const [home] = server.world.houses;
    const [owner, guest] = [accountOf('Minh Pham'), accountOf('Lan Tran')];
    server.world.shares.push({
      row: rowOf('Lanterns'),
      room: home?.rooms[0],
      owner,
      guest,
      rights: ['control'],
    });
    // Cameras store which users the vendor's cloud knows, in their own requests.
    for (const { rooms } of server.world.houses)
      for (const room of rooms)
        room.rows = room.rows.filter(({ device }) => device.model.kind !== ROOT_TYPE_CAMERA_2V);
  },
);

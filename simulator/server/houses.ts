import type { Account, House, Room, Row, World } from '../world';
import { Refusal, type Requests } from './request';
import { asUser } from './sessions';

/** A channel as the house reply carries it: ids and most numbers are texts. */
const deviceOf = (row: Row, index: number, room: Room, house: House) => {
  const { device } = row;
  const { model } = device;
  return {
    id: String(row.id),
    suggest: row.favourite ? '1' : '0',
    index_suggest: String(row.favourite),
    root_id: device.id,
    index_in_root: String(row.channel),
    name: row.name,
    type: model.type,
    type_user: String(row.icon),
    value: model.value(device.state, row.channel),
    index_in_room: String(index + 1),
    topicsub: device.topic,
    topicpub: `${device.topic}/ok`,
    root_extra: '',
    device_role: '1',
    room_id: String(room.id),
    room_name: room.name,
    num_device: String(device.channels),
    version: String(model.version),
    versionBle: '0',
    fw_extra: null,
    root_type: model.kind,
    gg_access: '0',
    timecreate: '2024-05-04 10:20:30',
    timeconfig: '2024-05-04 10:20:30',
    last_online: '2024-05-04 10:20:30',
    data_extra: '',
    enable_notify: '0',
    notify_offline: '0',
    confirm_turn: '0',
    isNewBleCode: '0',
    is_hidden: '0',
    index_root: '0',
    meta: [],
    permissions: [],
    user_id: String(house.owner.id),
    ...row.more,
  };
};

const roomOf = (room: Room, index: number, house: House) => ({
  id: String(room.id),
  name: room.name,
  index: String(index + 1),
  icon: String(room.icon),
  color: room.color,
  img: room.img,
  is_hidden: room.isHidden ? '1' : '0',
  default_room: room.isDefault ? '1' : '0',
  camera_info: null,
  devices: room.rows.map((row, at) => deviceOf(row, at, room, house)),
});

/** Only the house that was asked for comes with its devices; the others show their rooms. */
const houseOf = (house: House, isWhole: boolean) => ({
  id: String(house.id),
  name: house.name,
  address: house.address,
  timezone: house.timezone,
  is_hostel: '0',
  home_role: 1,
  rooms: house.rooms.map((room, index) =>
    roomOf(isWhole ? room : { ...room, rows: [] }, index, house),
  ),
  header_data: {
    sensor_header: house.header.sensor ?? { root_id: '', status: 0 },
    aptomat_header: house.header.aptomat ?? { root_id: '', status: 0 },
    sdoor_header: house.header.sdoor ?? { root_id: '', status: 0 },
  },
});

export const housesOf = (world: World, user: Account) =>
  world.houses.filter(({ owner }) => owner === user);

export const NOT_OWNED: Record<string, string> = {
  vi: 'Nhà không thuộc sở hữu của bạn!',
  en: 'Home is not owned by you!',
  lo: 'ບ້ານບໍ່ສິດຂອງທ່ານ!',
  ja: 'このホームはあなたの所有物ではありません！',
};

/** The house of a request, which must be the user's own. */
export function ownHouse(world: World, user: Account, id: string | undefined): House {
  const house = housesOf(world, user).find((entry) => String(entry.id) === id);
  if (!house) throw new Refusal(NOT_OWNED[user.lang] ?? String(NOT_OWNED.en));
  return house;
}

export const houses: Requests = {
  'Home/getList': asUser(({ world, user, fields: { home_id } }) => {
    const list = housesOf(world, user);
    const whole = home_id ? ownHouse(world, user, home_id) : list[0];
    return list.map((house) => houseOf(house, house === whole));
  }),
};

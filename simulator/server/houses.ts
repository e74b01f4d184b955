import { type Account, type House, type Room, type Row, table, type World } from '../world';
import { identityOf } from './codes';
import { noteEvent, pushTo } from './notices';
import { Done, REMOVED, Refusal, type Requests, SAVED } from './request';
import { asUser } from './sessions';

/** What a member may do with the devices of a house, by the level at which it was shared with him. */
const memberRights: Record<number, string[]> = { 1: ['all'], 2: ['control', 'history'] };

/** A channel as the house reply carries it: ids and most numbers are texts. */
export const recordOf = (row: Row, room: Room, house: House, user: Account) => {
  const { device } = row;
  const { model } = device;
  const member = house.members.find(({ account }) => account === user);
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
    index_in_room: String(room.rows.indexOf(row) + 1),
    topicsub: device.topic,
    topicpub: `${device.topic}/ok`,
    root_extra: '',
    device_role: house.owner === user ? '1' : '2',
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
    timeactive: '2024-05-04',
    warranty: '2026-05-04',
    warranty_period: '24',
    warranty_view: '24 tháng',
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
    ...(member && {
      share_permission: String(member.permission),
      permission: JSON.stringify(memberRights[member.permission]),
    }),
    ...row.more,
  };
};

const roomOf = (room: Room, index: number, house: House, user: Account) => ({
  id: String(room.id),
  name: room.name,
  index: String(index + 1),
  icon: String(room.icon),
  color: room.color,
  img: room.img,
  is_hidden: room.isHidden ? '1' : '0',
  default_room: room.isDefault ? '1' : '0',
  camera_info: null,
  devices: room.rows.map((row) => recordOf(row, room, house, user)),
});

const NO_HEADER = { root_id: '', status: 0 };

/** What the other houses show without their devices. */
const headOf = (house: House, user: Account) => {
  const member = house.members.find(({ account }) => account === user);
  return {
    id: String(house.id),
    name: house.name,
    address: house.address,
    timezone: house.timezone,
    is_hostel: house.isMotel ? '1' : '0',
    home_role: house.owner === user ? 1 : 2,
    header_data: {
      sensor_header: house.header.sensor ?? NO_HEADER,
      aptomat_header: house.header.aptomat ?? NO_HEADER,
      sdoor_header: house.header.sdoor ?? NO_HEADER,
    },
    ...(member && { share_permission: member.permission, user_home_id: String(member.id) }),
    ...(house.owner !== user && {
      user_name: house.owner.name,
      email: house.owner.email,
      phone: house.owner.phone,
    }),
    ...(house.offeredTo && {
      u_receive_name: house.offeredTo.name,
      u_receive_phone: house.offeredTo.phone,
      u_receive_email: house.offeredTo.email,
    }),
  };
};

/** Only the house that was asked for comes with its devices. */
const houseOf = (house: House, user: Account, isWhole: boolean) => ({
  ...headOf(house, user),
  rooms: house.rooms.map((room, index) =>
    roomOf(isWhole ? room : { ...room, rows: [] }, index, house, user),
  ),
});

/** The house that each user wants first. */
const firstHouse = table(() => new Map<number, House>());

export function housesOf(world: World, user: Account): House[] {
  const first = firstHouse(world).get(user.id);
  return world.houses
    .filter(({ owner, members }) => owner === user || members.some((m) => m.account === user))
    .sort((a, b) => Number(b === first) - Number(a === first));
}

const notYours = () =>
  new Refusal({ en: 'Home is not owned by you!', vi: 'Nhà không thuộc sở hữu của bạn!' }, 57);

/** The house of a request: one that the user may enter. */
export function houseOfUser(world: World, user: Account, id: string | undefined): House {
  const house = housesOf(world, user).find((entry) => String(entry.id) === id);
  if (!house) throw notYours();
  return house;
}

/** The house of a request that only its owner may make. */
export function ownHouse(world: World, user: Account, id: string | undefined): House {
  const house = houseOfUser(world, user, id);
  if (house.owner !== user) throw notYours();
  return house;
}

const textsOf = ({ name, address, timezone }: Record<string, string>) => ({
  ...(name && { name }),
  ...(address !== undefined && { address }),
  ...(timezone && { timezone }),
});

/** The receiver's phone tells him. He becomes the owner once he has said yes. */
export function offer(world: World, house: House, receiver: Account) {
  house.offeredTo = receiver;
  const content = `${house.owner.name} offers you the house “${house.name}”.`;
  noteEvent(world, house.owner, 'change_home_ownership', `You have offered “${house.name}”.`);
  noteEvent(world, receiver, 'receive_home', content);
  const data = { notifyType: 'HOME_TRANSFER', home_id: String(house.id) };
  pushTo(world, receiver, { title: 'A house for you', body: content, data });
}

const answerOffer = (isAccepted: boolean) =>
  asUser(({ world, user, fields }) => {
    const house = world.houses.find(({ id }) => String(id) === fields.home_id);
    if (house?.offeredTo !== user) throw notYours();
    house.offeredTo = undefined;
    if (isAccepted) house.owner = user;
    return new Done(SAVED);
  });

export const houses: Requests = {
  'home/getListHome': asUser(({ world, user, fields: { home_id } }) => {
    const list = housesOf(world, user);
    const whole = home_id ? houseOfUser(world, user, home_id) : list[0];
    return list.map((house) => houseOf(house, user, house === whole));
  }),
  'home/addHome': asUser(({ world, user, fields }) => {
    if (!fields.name?.trim())
      throw new Refusal({ en: 'The house has no name.', vi: 'Nhà chưa có tên.' });
    const isMotel = fields.is_hostel === '1';
    const house = world.addHouse(user, { name: fields.name, isMotel, ...textsOf(fields) });
    return new Done({ en: 'The house is added.', vi: 'Đã thêm nhà.' }, { id: String(house.id) });
  }),
  'home/updateHome': asUser(({ world, user, fields }) => {
    Object.assign(ownHouse(world, user, fields.home_id), textsOf(fields));
    return new Done(SAVED);
  }),
  'home/deleteHome': asUser(({ world, user, fields }) => {
    const house = ownHouse(world, user, fields.home_id);
    world.houses.splice(world.houses.indexOf(house), 1);
    return new Done(REMOVED);
  }),
  'home/setDefault': asUser(({ world, user, fields }) => {
    firstHouse(world).set(user.id, houseOfUser(world, user, fields.home_id));
    return new Done(SAVED);
  }),
  'home/checkHasLock': asUser(({ world, user, fields }) =>
    houseOfUser(world, user, fields.home_id).rooms.some(({ rows }) =>
      rows.some(({ device }) => device.model.kind === 'smartrivolock'),
    ),
  ),

  'home/getListReceived': asUser(({ world, user }) =>
    housesOf(world, user)
      .filter(({ owner }) => owner !== user)
      .map((house) => headOf(house, user)),
  ),
  'home/deleteHomeShared': asUser(({ world, user, fields }) => {
    for (const house of world.houses)
      house.members = house.members.filter(
        ({ id, account }) => account !== user || String(id) !== fields.user_home_id,
      );
    return new Done({ en: 'You have left the house.', vi: 'Bạn đã rời khỏi nhà.' });
  }),

  'home/changeOwnership': asUser(({ world, user, fields }) => {
    const to = identityOf(fields.phone || fields.email);
    const receiver = world.accounts.find(({ phone, email }) => phone === to || email === to);
    if (!receiver || receiver === user)
      throw new Refusal({ en: 'Nobody is registered there.', vi: 'Người nhận chưa đăng ký.' }, 42);
    offer(world, ownHouse(world, user, fields.home_id), receiver);
    return new Done(SAVED);
  }),
  'home/getListTransfer': asUser(({ world, user }) =>
    world.houses
      .filter(({ owner, offeredTo }) => owner === user && offeredTo)
      .map((house) => headOf(house, user)),
  ),
  'home/getListReceivedTransfer': asUser(({ world, user }) =>
    world.houses.filter(({ offeredTo }) => offeredTo === user).map((house) => headOf(house, user)),
  ),
  'home/acceptOwnership': answerOffer(true),
  'home/rejectOwnership': answerOffer(false),
  'home/cancelOwnership': asUser(({ world, user, fields }) => {
    ownHouse(world, user, fields.home_id).offeredTo = undefined;
    return new Done(SAVED);
  }),
};

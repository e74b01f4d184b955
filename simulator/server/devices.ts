import { type Account, type House, type Row, table, type World } from '../world';
import { houseOfUser, housesOf, ownHouse } from './houses';
import { Done, REMOVED, Refusal, type Requests, SAVED } from './request';
import { asUser } from './sessions';

const rowsOf = (houses: House[]) =>
  houses.flatMap((house) => house.rooms.flatMap(({ rows }) => rows));

const unknown = () =>
  new Refusal({ en: 'There is no such device.', vi: 'Không tìm thấy thiết bị.' });

/** A channel in one of the user's houses, by its id. */
export function rowOfUser(world: World, user: Account, id: string | undefined): Row {
  const row = rowsOf(housesOf(world, user)).find((entry) => String(entry.id) === id);
  if (!row) throw unknown();
  return row;
}

/** All channels of a device in one of the user's houses. */
export function rootOfUser(world: World, user: Account, rootId: string | undefined): Row[] {
  const rows = rowsOf(housesOf(world, user)).filter(({ device }) => device.id === rootId);
  if (!rows.length) throw unknown();
  return rows;
}

interface Meta {
  id: string;
  data_id: string;
  meta_key: string;
  value: string;
  timecreate: string;
}
/** Entries about anything that has an id: devices, houses, gateways. */
const metas = table(() => new Map<string, Meta>());

const metaOf = (world: World, { data_id, meta_key }: Record<string, string>) =>
  [...metas(world).values()].find(
    (entry) => entry.data_id === data_id && entry.meta_key === meta_key,
  );

/** Brings the entries of a channel into its record: as a list, and each under its own key. */
function showMetas(world: World, dataId: string) {
  const row = rowsOf(world.houses).find(({ id }) => String(id) === dataId);
  if (!row) return;
  const entries = [...metas(world).values()].filter(({ data_id }) => data_id === dataId);
  const isMeta = (value: unknown) => (value as Meta | undefined)?.data_id === dataId;
  row.more = Object.fromEntries(Object.entries(row.more).filter(([, value]) => !isMeta(value)));
  row.more.meta = entries;
  for (const entry of entries) row.more[entry.meta_key] = entry;
}

const remove = (world: World, user: Account, isGone: (row: Row) => boolean) => {
  for (const house of housesOf(world, user).filter(({ owner }) => owner === user))
    for (const room of house.rooms) room.rows = room.rows.filter((row) => !isGone(row));
  return new Done(REMOVED);
};

/** Sets members of a channel's record. */
const setOnRow = (...names: string[]) =>
  asUser(({ world, user, fields }) => {
    const row = rowOfUser(world, user, fields.device_id);
    for (const name of names) if (fields[name] !== undefined) row.more[name] = fields[name];
    return new Done(SAVED);
  });

const parse = (text: string | undefined): string[] => JSON.parse(text ?? '[]').map(String);

export const devices: Requests = {
  'Device/updateDataExtra': asUser(({ world, user, fields }) => {
    rowOfUser(world, user, fields.device_id).more.data_extra = JSON.parse(fields.data_extra ?? '');
    return new Done(SAVED);
  }),
  'Remote/updateDeviceAC': asUser(({ world, user, fields }) => {
    const { more } = rowOfUser(world, user, fields.device_id);
    if (fields.data_extra) more.data_extra = JSON.parse(fields.data_extra);
    if (fields.value) more.value = fields.value;
    return new Done(SAVED);
  }),
  'Device/changeNotify': asUser(({ world, user, fields }) => {
    rowOfUser(world, user, fields.device_id).more.enable_notify = fields.enable;
    return new Done(SAVED);
  }),
  'Device/updateDeviceRoot': asUser(({ world, user, fields }) => {
    const { root_id, token_id, app_role, signature, ...changes } = fields;
    for (const row of rootOfUser(world, user, root_id)) Object.assign(row.more, changes);
    return new Done(SAVED);
  }),
  'Device/resetTimeActive': asUser(({ world, user, fields: { root_id, timeactive } }) => {
    for (const row of rootOfUser(world, user, root_id)) row.more.timeactive = timeactive;
    return new Done(SAVED);
  }),
  'Device/updateInfoSim': setOnRow('network', 'phone'),

  'Device/deleteMultiDevice': asUser(({ world, user, fields }) => {
    const ids = parse(fields.arr_user_device);
    return remove(world, user, ({ id }) => ids.includes(String(id)));
  }),
  'Device/deleteMultiRoot': asUser(({ world, user, fields }) => {
    const ids = parse(fields.arr_id);
    return remove(world, user, ({ device }) => ids.includes(device.id));
  }),

  'Device/addMeta': asUser(({ world, fields }) => {
    const { data_id = '', meta_key = '', value = '' } = fields;
    const entry = metaOf(world, fields) ?? {
      ...{ id: String(world.newId()), data_id, meta_key, value },
      timecreate: '2024-05-04 10:20:30',
    };
    entry.value = value;
    metas(world).set(entry.id, entry);
    showMetas(world, data_id);
    return new Done(SAVED, entry);
  }),
  'Device/getMeta': asUser(({ world, fields }) => metaOf(world, fields) ?? null),
  'Device/deleteMeta': asUser(({ world, fields: { meta_id = '' } }) => {
    const entry = metas(world).get(meta_id);
    metas(world).delete(meta_id);
    if (entry) showMetas(world, entry.data_id);
    return new Done(REMOVED);
  }),

  'Device/setHeaderDevice': asUser(({ world, user, fields }) => {
    const slot = fields.header_type as 'sensor' | 'aptomat' | 'sdoor';
    const [row] = rootOfUser(world, user, fields.root_id);
    ownHouse(world, user, fields.home_id).header[slot] = {
      root_id: fields.root_id ?? '',
      status: 1,
      device_id: String(row?.id),
      device_name: row?.name ?? '',
    };
    return new Done(SAVED);
  }),
  'Device/setHeaderDeviceStatus': asUser(({ world, user, fields }) => {
    for (const slot of Object.values(houseOfUser(world, user, fields.home_id).header))
      if (slot.root_id === fields.root_id) slot.status = Number(fields.status);
    return new Done(SAVED);
  }),

  'Device/getListUserHasDevice': asUser(({ world, user, fields }) => {
    const row = rowOfUser(world, user, fields.device_id);
    const house = housesOf(world, user).find(({ rooms }) =>
      rooms.some((r) => r.rows.includes(row)),
    );
    const people = house ? [house.owner, ...house.members.map(({ account }) => account)] : [];
    return people.map((person) => ({
      id: String(person.id),
      name: person.name,
      phone: person.phone,
      email: person.email,
      avatar: person.avatar,
      role: person === house?.owner ? '1' : '2',
    }));
  }),
  // Without a history there is none to tell; features that keep one bring it with them.
  'Device/getActionHistory': asUser(() => []),
  'Device/getMultiDeviceInfo': asUser(() => []),
  'Device/getSuggestOfHome': asUser(() => []),
  'Device/getListReceived': asUser(() => []),
};

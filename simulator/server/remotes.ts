import type { Device } from '../devices/device';
import { irRemote } from '../devices/irHub';
import { type House, type Room, type Row, table, type World } from '../world';
import { Done, type Requests } from './request';
import { asUser } from './sessions';

const option = (code: number, name: string) => ({ code, name });
const modes = ['auto', 'cool', 'dry', 'fan', 'heat'].map((name, code) => option(code, name));
const speeds = ['auto', 'min', 'med', 'max'].map((name, code) => option(code, name));
const upAndDown = ['auto', 'highest', 'middle', 'lowest'].map((name, code) => option(code, name));

/** Air-conditioners that the hubs know. */
const brands = ['Aerodyne', 'Frostline', 'Kumo', 'Polaris', 'Sirocco'].map((name, at) => ({
  ...{ id: at + 1, brand: 12 + at, name, remote_id: 700 + at },
  ...{ mode: modes, fan: speeds, temp_min: 16, temp_max: 30 },
  ...(at % 2 === 0 && { swingv: upAndDown }),
}));

interface Wish {
  note: string;
  img: string[];
}
/** air-conditioners that people miss */
export const wishes = table(() => [] as Wish[]);

/** Makes a remote that sends through a hub. */
export function addRemote(
  world: World,
  hub: Device,
  room: Room,
  given: { name: string; category: number; brand?: number; remoteId?: number },
): Row[] {
  const remote = world.newDevice(irRemote, 1);
  remote.topic = hub.topic;
  const rows = world.place(remote, room, [given.name]);
  const brand = brands.find((entry) => entry.brand === given.brand);
  const key = (key_name: string, value: unknown) => ({
    ...{ id: world.newId(), key_name },
    key_value: typeof value === 'string' ? value : JSON.stringify(value),
  });
  const hubId = { id: '1', meta_key: 'irchild_root_id', value: hub.id };
  for (const { more } of rows)
    Object.assign(more, {
      category: { id: String(given.category) },
      brand: brand && { id: String(brand.brand), name_en: brand.name },
      irchild_root_id: hubId,
      meta: [hubId, { id: '2', meta_key: 'irchild_remote_id', value: String(given.remoteId ?? 1) }],
      remote: brand
        ? [
            key('mode', brand.mode),
            key('fan', brand.fan),
            ...(brand.swingv ? [key('swingv', brand.swingv)] : []),
            key('temp_min', String(brand.temp_min)),
            key('temp_max', String(brand.temp_max)),
          ]
        : [],
    });
  return rows;
}

/** Registers a remote that somebody has made in the app. */
export function registerRemote(world: World, house: House, fields: Record<string, string>) {
  const hub = world.devices.get(fields.ir_root ?? '');
  const room = house.rooms.find(({ rows }) => rows.some(({ device }) => device === hub));
  if (!hub || !room) return;
  return {
    room,
    rows: addRemote(world, hub, room, {
      name: fields.name ?? '',
      category: Number(fields.cate_id),
      brand: Number(fields.brand_id),
      remoteId: Number(fields.remote_id),
    }),
  };
}

export const remoteRequests: Requests = {
  'Remote/getListBrandAC': () => brands,
  'Remote/getListBrandTV': () => [],
  'Remote/requestNewAC': asUser(({ world, fields }) => {
    wishes(world).push({ note: fields.note ?? '', img: JSON.parse(fields.img ?? '[]') });
    return new Done({ en: 'Thank you.', vi: 'Cảm ơn bạn.' });
  }),
};

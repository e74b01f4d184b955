import type { Broker } from './broker';
import { Clock, zoneHere } from './clock';
import { Device, type Model, type Place } from './devices/device';
import { Air } from './peripherals/air';
import type { PushService } from './phoneRadio/push';
import type { AccessPoint } from './phoneRadio/wifi';

export interface Account {
  id: number;
  name: string;
  phone: string;
  email: string;
  /** MD5 of the password, the only form that the server ever sees */
  password: string;
  birth_day: string;
  sex: string;
  avatar: string;
  role_id: number;
  user_extra: string;
  isHasCamera2v: string;
  isHasTTlock: string;
  lang: string;
  isBlocked: boolean;
  /** where push messages reach the phone that the account is signed in on */
  pushToken: string;
}

/** One channel of a device, as the server keeps it. */
export interface Row {
  id: number;
  device: Device;
  channel: number;
  name: string;
  /** number of its picture */
  icon: number;
  /** place among the favourites, 0 for none */
  favourite: number;
  /** further fields, as requests have set them */
  more: Record<string, unknown>;
}

export interface Room {
  id: number;
  name: string;
  icon: number;
  color: string;
  img: string;
  isHidden: boolean;
  isDefault: boolean;
  /** what it keeps of the camera that watches it */
  camera?: object;
  rows: Row[];
}

export interface HeaderDevice {
  root_id: string;
  /** 1 while it is shown */
  status: number;
  device_id: string;
  device_name: string;
  /** what the server knows of it: measured last, or used this month */
  temp?: number;
  humi?: number;
  power_of_month?: number;
  money_of_month?: number;
}

/** Someone with whom the owner shares his house. */
export interface Member {
  id: number;
  account: Account;
  /** 1 all rights, 2 the basic ones */
  permission: number;
  /** he has not answered yet */
  isAsked?: boolean;
}

/** A channel that its owner shares with somebody. */
export interface Share {
  row: Row;
  owner: Account;
  guest: Account;
  /** what he may do, in the app's own words; "all" stands for everything */
  rights: string[];
  /** where the guest has put it; until then it waits for his answer */
  room?: Room;
}

export interface House {
  id: number;
  name: string;
  address: string;
  timezone: string;
  owner: Account;
  isMotel: boolean;
  /** in their order; the default room takes what has no other */
  rooms: Room[];
  members: Member[];
  /** who is to become the owner, until he has answered */
  offeredTo?: Account;
  /** the devices that the home screen shows at its top */
  header: Partial<Record<'sensor' | 'aptomat' | 'sdoor', HeaderDevice>>;
}

export function roomCalled(house: House, name: string): Room {
  const room = house.rooms.find((known) => known.name === name);
  if (!room) throw new Error(`There is no ${name}`);
  return room;
}
/** A channel of a device, by the name that it has in a house. */
export function rowCalled(houses: readonly House[], name: string): Row {
  const rows = houses.flatMap(({ rooms }) => rooms.flatMap((room) => room.rows));
  const row = rows.find((known) => known.name === name);
  if (!row) throw new Error(`There is no ${name}`);
  return row;
}

export interface Letter {
  to: string;
  text: string;
  /** the code in it, for tests */
  code: string;
}

/**
 * How an address of the maker's API behaves.
 * - badGateway: a 502 with a page of HTML
 * - notJson: a 200 whose body is no JSON
 * - late: answers after 8 seconds
 * - down: nothing answers at all
 */
export type ApiMood = 'well' | 'badGateway' | 'notJson' | 'late' | 'down';

const FIRST_SERIAL = 0x0123456789ab;
/** Part of every topic. It is fixed, so that a scenario has the same topics at every start. */
const FIRST_SECOND = 1_700_000_000;

/** All that a scenario is made of. It lives until the next one starts. */
export class World {
  readonly accounts: Account[] = [];
  readonly houses: House[] = [];
  shares: Share[] = [];
  /** by root id */
  readonly devices = new Map<string, Device>();
  /** what people got by SMS and e-mail, newest last */
  readonly letters: Letter[] = [];
  readonly api: Record<'main' | 'backup', ApiMood> = { main: 'well', backup: 'well' };
  /** requests that no server could have taken: a wrong signature, values that cannot be read */
  readonly faults: string[] = [];

  /** what can be found by its name in the house's own network */
  readonly announced: { type: string; name: string; address: string }[] = [];

  /** Wi-Fi networks that devices open */
  readonly accessPoints: AccessPoint[] = [];

  /** what the phone's Bluetooth reaches */
  readonly air = new Air();

  /** the time by which timers run */
  readonly clock = new Clock();

  private lastId = 1000;
  /** by topic, and by who listens there */
  private listeners = new Map<string, Map<unknown, (bytes: Buffer) => void>>();
  private endings: (() => void)[] = [];
  private isOver = false;

  constructor(
    readonly broker: Broker,
    readonly pushes: PushService,
    /** address of the phone in the house's own network, or '' when it is not there */
    readonly host: string,
    /** tells the person who runs the simulator */
    readonly log: (text: string) => void,
  ) {
    broker.onPublish = ({ topic, bytes }) => {
      for (const hear of [...(this.listeners.get(topic)?.values() ?? [])]) hear(bytes);
    };
    this.every(1000, () => this.clock.tick());
    this.clock.onMinute((now) => {
      for (const device of this.devices.values()) device.model.events?.minute?.(device, now);
    });
  }

  newId = () => ++this.lastId;

  /** Hears what apps publish on a topic, in place of whoever has heard it. */
  listen(topic: string, hear: (bytes: Buffer) => void) {
    this.listeners.set(topic, new Map([[topic, hear]]));
  }

  publish = (topic: string, payload: Buffer | string) => {
    if (!this.isOver) this.broker.publish(topic, payload);
  };

  /** Does something again and again, as a sensor that reports. */
  every(ms: number, act: () => void) {
    const timer = setInterval(act, ms);
    this.atEnd(() => clearInterval(timer));
  }

  /** What has to be cleared away before another scenario starts. */
  atEnd(act: () => void) {
    if (this.isOver) act();
    else this.endings.push(act);
  }

  end() {
    this.isOver = true;
    for (const act of this.endings) act();
    this.air.end();
  }

  addAccount(given: Partial<Account>): Account {
    const account: Account = {
      id: this.newId(),
      name: '',
      phone: '',
      email: '',
      birth_day: '',
      sex: '1',
      avatar: '',
      role_id: 0,
      user_extra: '',
      isHasCamera2v: '0',
      isHasTTlock: '0',
      lang: 'vi',
      isBlocked: false,
      pushToken: '',
      password: '',
      ...given,
    };
    this.accounts.push(account);
    return account;
  }

  addHouse(owner: Account, given: Partial<House> & { name: string }): House {
    const house: House = {
      id: this.newId(),
      address: '',
      timezone: zoneHere(),
      owner,
      isMotel: false,
      rooms: [],
      members: [],
      header: {},
      ...given,
    };
    this.houses.push(house);
    this.addRoom(house, { name: 'Other devices', isDefault: true });
    return house;
  }

  addRoom(house: House, given: Partial<Room> & { name: string }): Room {
    const room: Room = {
      id: this.newId(),
      icon: 1,
      color: '',
      img: '',
      isHidden: false,
      isDefault: false,
      rows: [],
      ...given,
    };
    // The default room stays behind those that somebody has made.
    const isBeforeLast = house.rooms.at(-1)?.isDefault;
    house.rooms.splice(house.rooms.length - (isBeforeLast ? 1 : 0), 0, room);
    return room;
  }

  newRootId(kind: string): string {
    const serial = FIRST_SERIAL + this.devices.size * 0x10001;
    return `${kind}-${serial.toString(16).toUpperCase().padStart(12, '0')}`;
  }

  /** A device fresh from the shop: nobody has it in his app yet. */
  newDevice<S>(
    model: Model<S>,
    channels: number,
    id = this.newRootId(model.kind),
    place: Pick<Place, 'keys' | 'mark'> = {},
  ): Device<S> {
    const device = new Device(model, { id, channels, publish: this.publish, ...place });
    this.devices.set(id, device);
    return device;
  }

  /** Lets a device hear and speak on a topic. Locks share that of their hub. */
  connect(device: Device, topic: string) {
    this.listeners.get(device.topic)?.delete(device);
    device.topic = topic;
    const here = this.listeners.get(topic) ?? new Map();
    this.listeners.set(
      topic,
      here.set(device, (bytes: Buffer) => device.hear(bytes)),
    );
  }

  /** Gives a device its channels in a room. */
  place(device: Device, room: Room, names: string[]): Row[] {
    const rows = names.map((name, index) => ({
      id: this.newId(),
      device,
      channel: index + 1,
      name,
      icon: 1,
      favourite: 0,
      more: {},
    }));
    room.rows.push(...rows);
    return rows;
  }

  /** Sets up a device in a room; each name is a channel of it. */
  addDevice<S>(house: House, room: Room, model: Model<S>, names: string[]): Device<S> {
    const device = this.newDevice(model, names.length);
    this.connect(device, `u/${house.owner.id}/${device.id}/${FIRST_SECOND + this.devices.size}`);
    this.place(device, room, names);
    return device;
  }

  tell(to: string, text: string, code: string) {
    this.letters.push({ to, text, code });
    this.log(`To ${to}: ${text}`);
  }
}

/**
 * A table of the server that begins anew with every scenario, so that each group of requests keeps its own:
 *
 *     const alarms = table(() => new Map<string, Alarm>());
 *     alarms(world).set(id, alarm);
 */
export function table<T>(make: (world: World) => T): (world: World) => T {
  const tables = new WeakMap<World, T>();
  return (world) => {
    const known = tables.get(world) ?? make(world);
    tables.set(world, known);
    return known;
  };
}

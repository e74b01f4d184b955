import type { Device, Frame } from '../devices/device';
import { WALKS } from '../devices/stairLeds';
import { table, type World } from '../world';

// What the server reads out of the words of devices, for the automations that wait for them.

interface Told {
  /** `turn` is the number by which automations name what a device does */
  words: Frame;
  /** something happens, and is over at once: a key is pressed */
  isMoment?: boolean;
}
type Reader = (code: number, frame: Frame) => Told | undefined;

const openOrClosed = (isOpen: boolean): Told => ({ words: { turn: isOpen ? 1 : 2 } });

const STOP = 2;
const STOPPED = 3;
const blind: Reader = (code, { pcn }) =>
  code === STOP
    ? { words: { turn: STOPPED } }
    : pcn === undefined
      ? undefined
      : openOrClosed(Number(pcn) > 0);

/** Its buttons, from 1. */
const buttonGate: Reader = (code, { action }) =>
  code === 1 ? { words: { turn: Math.ceil(Number(action) / 2) }, isMoment: true } : undefined;

/** How its wings stand, by the address that moves them there. */
const wings: Record<string, number> = { '100 100': 0, '0 0': 1, '100 0': 3 };
const routerGate: Reader = (_, { percent1, percent2 }) =>
  percent1 === undefined ? undefined : { words: { turn: wings[`${percent1} ${percent2}`] } };

/** Somebody is seen. Other codes have settings under the same name. */
const seenAs =
  (presence: number): Reader =>
  (code, { value }) =>
    code === presence ? { words: { value } } : undefined;

/** A hub says how an air-conditioner is set now, by the app or with its old remote. */
const AIR = [1, 10];
/** Of an air-conditioner its hub names the brand alone. */
const airsOf = (world: World, hub: Device, { brand }: Frame) =>
  world.houses
    .flatMap(({ rooms }) => rooms.flatMap(({ rows }) => rows))
    .filter(
      ({ device, more }) =>
        device.topic === hub.topic && Number(Object(more.brand).id) === Number(brand),
    )
    .map(({ device }) => device);

/** What a hub passes on of the locks in its care. */
const PASSED_ON = 12;

const readers: Record<string, Reader> = {
  camera2v: (_, { turn }) => ({ words: { turn }, isMoment: true }),
  ...{ blind, blind3: blind, curtain: blind },
  ...{ gate2: buttonGate, wsgate: buttonGate, gatezov: routerGate, gatezovwifi: routerGate },
  ...{ rada: seenAs(19), thief: seenAs(214) },
  fanwifi: (_, { mode, lv }) => (lv === undefined ? undefined : { words: { mode, turn: lv } }),
  // Its hub passes on what it says.
  smartlook: () => undefined,
  stairled2lines: (code, { dir }) =>
    code === WALKS ? { words: { dir }, isMoment: true } : undefined,
  zelr6: (code, { btn }) => (code === 410 ? { words: { turn: btn }, isMoment: true } : undefined),
};

/** What somebody does with radio devices: an SOS, a door bell, the keys of buttons and remotes. */
const presses = [410, 440, 450, 451];

/** The battery of a radio device, told like what the device does. */
const BATTERY = [204, 461];

/** What each device has told last. */
const words = table(() => new Map<Device, Frame>());
export const toldBy = (world: World, device: Device): Frame => words(world).get(device) ?? {};

/** Listens to all devices, and says whenever one has told something. */
export function listenToAll(world: World, onNews: () => void) {
  const keep = (device: Device, told: Told) => {
    const before = toldBy(world, device);
    words(world).set(device, { ...before, ...told.words });
    onNews();
    if (!told.isMoment) return;
    words(world).set(device, before);
    onNews();
  };
  const hear = (device: Device, frame: Frame) => {
    const { kind } = device.model as { kind: string };
    const code = Number(frame[device.frameKey]);
    // A hub speaks for its radio devices.
    const child = kind === 'hsrf' && world.devices.get(`ZOV${frame.sn}RF`);
    if (child && frame.value !== undefined) {
      if (BATTERY.includes(code)) return;
      child.state.isOn = Number(frame.value) === 1;
      return keep(child, { words: { turn: frame.value }, isMoment: presses.includes(code) });
    }
    if (kind === 'irwifi2' && AIR.includes(code) && frame.power !== undefined)
      return airsOf(world, device, frame).forEach((air) => {
        keep(air, { words: { power: frame.power } });
      });
    const lock =
      kind === 'hubsvxslock' && code === PASSED_ON && world.devices.get(String(frame.id));
    if (lock) {
      const { state } = JSON.parse(String(frame.msg));
      return state === undefined ? undefined : keep(lock, openOrClosed(state === 1));
    }
    const told = readers[kind] ? readers[kind](code, frame) : { words: frame };
    if (told) keep(device, told);
  };
  world.every(200, () => {
    for (const device of world.devices.values()) device.onReport ??= (frame) => hear(device, frame);
  });
}

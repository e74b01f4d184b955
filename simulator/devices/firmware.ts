import type { Updating } from '../peripherals/dfuMode';
import { Peripheral } from '../peripherals/peripheral';
import { sorts } from '../peripherals/sorts';
import { UpdateMode } from '../peripherals/updateMode';
import { type Image, readImage } from '../server/images';
import type { World } from '../world';
import type { Answer, Device, Frame, Model } from './device';

/** ms in which a device fetches its firmware, and in which it starts anew: it is silent then */
const FETCHES = 2500;
const STARTS = 1500;
/** ms after which a chip that nobody has written to works as before */
const GIVES_UP = 60_000;

const after = (ms: number) => new Promise<void>((ready) => setTimeout(ready, ms));

/** Lets the next update of a device break off: `events.spoil`. */
const spoiled = new WeakSet<Device>();

/** Teaches a device further words. */
export const teach = (
  device: Device,
  answers: Model<unknown>['answers'],
  events: Model<unknown>['events'],
) => {
  const { model } = device;
  device.model = {
    ...model,
    answers: { ...model.answers, ...answers },
    events: { ...model.events, ...events },
  } as typeof model;
};

type Part = 'main' | 'second';
export const run = (device: Device, part: Part, version: number) => {
  if (part === 'second') device.second = version;
  else device.model = { ...device.model, version };
};

/** what most devices say by themselves when they have started, and where it is all to be had */
const ONLINE = 100;
const INFO = 105;

async function restart(device: Device, greeting: number) {
  const before = device.mood;
  device.mood = 'silent';
  await after(STARTS);
  // Somebody may have silenced it meanwhile.
  if (device.mood === 'silent') device.mood = before;
  device.report(greeting, device.model.answers[INFO]?.(device, {}) as Frame | undefined);
}

/** Fetches the file at an address, which takes its time. Nothing when it does not arrive, or is damaged. */
export async function load(device: Device, url: unknown): Promise<Image | undefined> {
  await after(FETCHES);
  if (spoiled.delete(device)) return;
  const reply = await fetch(String(url)).catch(() => undefined);
  return reply?.ok ? readImage(Buffer.from(await reply.arrayBuffer())) : undefined;
}

/**
 * Fetches firmware and starts anew with it. A file that is damaged is forgotten; one for another chip ends the device,
 * as in life.
 */
const fetching =
  (kind: string, part: Part, greeting = ONLINE): Answer<unknown> =>
  (device, { u, url }) => {
    load(device, url).then((image) => {
      if (image?.kind === kind) run(device, part, image.version);
      else if (image) device.mood = 'silent';
      if (device.mood !== 'silent') restart(device, greeting);
    });
    return { u, result: 1 };
  };

/**
 * Lets a device fetch its firmware by itself: for each code the kind of the firmware, and the chip that it is for.
 * `greeting`: the code with which it comes back.
 */
export function fetchesFirmware(
  device: Device,
  codes: Record<number, [kind: string, part: Part]>,
  greeting?: number,
) {
  const answers = Object.entries(codes).map(([code, [kind, part]]) => [
    code,
    fetching(kind, part, greeting),
  ]);
  teach(device, Object.fromEntries(answers), { spoil: () => void spoiled.add(device) });
}

const ENTER_UPDATE_MODE = 147;

/**
 * Lets the second chip of a device take its firmware from a phone, by the protocol of its loader. The device has to
 * agree first.
 */
export function takesPackageFromPhone(
  world: World,
  device: Device,
  kind: string,
  newLoader: () => Updating,
) {
  const peripheral = world.air.add(new Peripheral(device, sorts.addressed));
  const enter: Answer<unknown> = (_, { u }) => {
    const update = newLoader();
    const end = () => {
      if (peripheral.update !== update) return;
      if (update.image?.kind === kind) run(device, 'second', update.image.version);
      peripheral.update = undefined;
      peripheral.leave();
    };
    update.onDone = end;
    setTimeout(() => {
      peripheral.leave();
      peripheral.update = update;
    }, STARTS / 3);
    setTimeout(end, 3 * GIVES_UP);
    return { u, val: 1 };
  };
  teach(device, { [ENTER_UPDATE_MODE]: enter }, {});
  return peripheral;
}

/**
 * Lets a device take its firmware from a phone: one of a gateway's network when it is told to, others when somebody
 * holds their button (`events.hold`). It is on the air only meanwhile, under `name`.
 */
export function takesFirmwareFromPhone(
  world: World,
  device: Device,
  kind: string,
  code: number,
  name = device.id,
) {
  const peripheral = world.air.add(new Peripheral(device, sorts.named));
  peripheral.isNear = false;
  const end = () => {
    const { update } = peripheral;
    if (!update) return;
    if (update.image?.kind === kind) run(device, 'main', update.image.version);
    peripheral.update = undefined;
    peripheral.isNear = false;
    setTimeout(() => {
      device.mood = 'well';
      device.answer({ [device.frameKey]: code });
    }, STARTS);
  };
  const leave = peripheral.leave.bind(peripheral);
  peripheral.leave = () => {
    leave();
    end();
  };
  const enter: Answer<unknown> = () => {
    const update = new UpdateMode(name);
    Object.assign(peripheral, { update, isNear: true });
    device.mood = 'silent';
    setTimeout(() => peripheral.update === update && !peripheral.phone && end(), GIVES_UP);
    return undefined;
  };
  teach(device, { [ENTER_UPDATE_MODE]: enter }, { hold: () => void enter(device, {}) });
}

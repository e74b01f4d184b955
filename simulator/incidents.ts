import { openAccessPoint } from './devices/apNewcomer';
import type { Device } from './devices/device';
import type { Channel } from './devices/switches';
import { Peripheral } from './peripherals/peripheral';
import type { World } from './world';

// What happens to a house only now and then: a device is reset or replaced, the power fails, there is a new router.

/** Adds the event that connects a device once a phone has sent it the Wi-Fi network and the topic. */
export function joinsNetwork(world: World, device: Device) {
  // A replacement has the model of the broken device, and thus also this event.
  const join = (joining: Device, settings: unknown) => {
    const { ssid, sub } = settings as { ssid: string; sub: string };
    joining.ssid = ssid;
    // Without Wi-Fi, the device stores its topic but can't subscribe to it.
    if (ssid) world.connect(joining, sub);
    else joining.topic = sub;
  };
  device.model = { ...device.model, events: { join, ...device.model.events } };
}

/** The Bluetooth side of a device, if it has one. */
const peripheralOf = ({ air }: World, device: Device) =>
  [...air.peripherals.values()].find((one) => one.device === device);

/** Lets a device wait for its setup: over Bluetooth, or on its own access point if it has no Bluetooth. */
export function awaitSetup(world: World, device: Device) {
  device.behaviour = 'normal';
  const peripheral = peripheralOf(world, device);
  if (!peripheral) return openAccessPoint(world, device, 6);
  joinsNetwork(world, device);
  peripheral.disconnect();
  peripheral.isNew = true;
}

/** The parts of a device's state that a power cut changes. */
interface Interrupted {
  channels?: Channel[];
  /** Number of move commands; a door only follows the latest one. */
  turns?: number;
}

/**
 * Cuts the power of devices. Phones notice it only because there are no more replies. Cycle timers end, other timers
 * don't run, and doors stop where they are.
 */
export function cutPower(devices: Iterable<Device>) {
  for (const device of devices) {
    const { channels = [], turns }: Interrupted = Object(device.state);
    for (const channel of channels) channel.cycles++;
    if (turns !== undefined) device.state.turns++;
    device.behaviour = 'offline';
    device.hasPower = false;
    device.onPowerCut?.();
  }
}

/** Ends a power cut. Each channel of a switch restores its last state, or the one that its owner has chosen. */
export function restorePower(devices: Iterable<Device>) {
  for (const device of devices) {
    const { channels = [] }: Interrupted = Object(device.state);
    for (const channel of channels) if (channel.powerOn) channel.isOn = channel.powerOn === 1;
    device.behaviour = 'normal';
    device.hasPower = true;
    device.onPower?.();
    device.start();
  }
}

/**
 * Replaces a device by a new one of the same kind, which waits for its setup. The broken one no longer responds.
 */
export function replaceDevice<S>(world: World, broken: Device<S>): Device<S> {
  broken.behaviour = 'offline';
  const device = world.newDevice(broken.model, broken.channels);
  const peripheral = peripheralOf(world, broken);
  if (peripheral) {
    peripheral.isNear = false;
    peripheral.disconnect();
    world.air.add(new Peripheral(device, peripheral.sort));
  }
  awaitSetup(world, device);
  return device;
}

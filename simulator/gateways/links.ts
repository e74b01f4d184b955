import type { Answer, Device, Frame, Model } from '../devices/device';
import { type Links, linkAnswers, noLinks, obeySensor, type SensorWord } from '../devices/links';
import { Peripheral } from '../peripherals/peripheral';
import { sorts } from '../peripherals/sorts';
import type { World } from '../world';
import type { Gateway } from './gateway';
import { CONTROL, oldGatewaySwitch } from './models';

// Links in the network of a gateway, which counts channels from 0 where Wi-Fi switches count from 1.

interface LinkedState {
  links: Links;
}
type LinkAnswer = Answer<LinkedState>;

/** The answer of a Wi-Fi switch to the same question. */
const as =
  (code: number, more: (frame: Frame) => Frame = () => ({})): LinkAnswer =>
  (device, frame) => {
    const { index } = frame;
    const asked = { ...frame, index: Number(index) + 1, ...more(frame) };
    const answer = linkAnswers[code]?.(device, asked) as Frame | undefined;
    return { ...answer, index };
  };

/** the sensor that switches behind a gateway hear near them */
export const NEAR_GATEWAY = 'A4:C1:38:00:00:07';

const linkCodes = (world: World): Record<number, LinkAnswer> => ({
  // Lets phones speak to the switch itself, for a while.
  140: (device) => {
    if (![...world.air.peripherals.values()].some((known) => known.device === device))
      world.air.add(new Peripheral(device, sorts.meshSwitch));
    return { result: 1 };
  },
  150: () => ({ sensor: [{ id: NEAR_GATEWAY }] }),
  151: (device, frame) => {
    const told = linkAnswers[310]?.(device, { index: 0 }) as Frame;
    if (frame.new) return { ...told, index: undefined };
    const { sensors } = device.state.links;
    return {
      nums: [1, 2].map(
        (channel) =>
          sensors.filter(({ act1 }) => act1 <= channel * 2 && act1 > channel * 2 - 2).length,
      ),
    };
  },
  152: as(310),
  153: as(314, ({ index }) => ({ act1: Number(index) * 2 + 1 })),
  154: (device, { index, id }) => {
    const { links } = device.state;
    const action = Number(index) * 2 + 1;
    links.sensors = links.sensors.filter((one) => one.id !== id || one.act1 !== action);
    return { index, id, result: 1 };
  },
  155: as(318),
  156: as(317),
  157: as(319),
  158: as(320),
  159: as(321),
  160: (device, frame) => linkAnswers[324]?.(device, frame) as Frame,
});

/** A switch behind a gateway that sensors and scene buttons drive. */
export function linkedGatewaySwitch(world: World): Model<LinkedState> {
  const model = oldGatewaySwitch as unknown as Model<LinkedState>;
  const act = (device: Device, action: number) => device.answer({ gateway: CONTROL, action });
  return {
    ...model,
    state: (channels) => ({ ...model.state(channels), links: noLinks() }),
    answers: { ...model.answers, ...linkCodes(world) },
    events: {
      ...model.events,
      sense: (device, word) =>
        obeySensor(device, word as SensorWord, (action) => act(device as Device, action)),
    },
  };
}

interface Target {
  addr: number;
  act: number;
}
export interface ButtonState {
  battery: number;
  /** the key that is being pressed */
  pressed?: number;
  /** by the value of the press; three codes for each channel, from 1: on, off, over */
  targets: Record<number, Target[]>;
}

const channelOf = ({ act }: Target) => Math.ceil(act / 3);

const battery: Answer<ButtonState> = ({ state }) => ({ battery: state.battery });

/** A scene button whose gateway carries out what its keys do. */
export function gatewayButton(gateway: Gateway): Model<ButtonState> {
  const at = (address: unknown) =>
    gateway.children.find(({ mark }) => mark.device_addr === address)?.device;
  const buttons = () =>
    gateway.children.filter(({ device }) => (device.model as Model<unknown>).kind === 'zelr6');

  // Questions about a switch, and about the link of one with a button.
  gateway.answers[166] = ({ device_addr }) => ({
    device_addr,
    links: buttons().flatMap(({ device, mark }) =>
      Object.values((device.state as ButtonState).targets)
        .flat()
        .filter(({ addr }) => addr === device_addr)
        .map((target) => ({ index: channelOf(target), addr: mark.device_addr })),
    ),
  });
  gateway.answers[167] = ({ addr_sw, index, addr }) => {
    const { targets = {} } = (at(addr)?.state ?? {}) as Partial<ButtonState>;
    for (const [value, list] of Object.entries(targets))
      targets[Number(value)] = list.filter(
        (target) => target.addr !== addr_sw || channelOf(target) !== index,
      );
    return { addr_sw, index, addr, result: 1 };
  };
  return {
    kind: 'zelr6',
    type: 'zelr6',
    frameKey: 'gateway',
    version: 110,
    state: () => ({ battery: 71, targets: {} }),
    value: () => '',
    answers: {
      40: battery,
      41: battery,
      165: ({ state }, { btn, acts }) => {
        state.targets[Number(btn)] = acts as Target[];
        return { btn, acts, result: 1 };
      },
    },
    events: {
      press(button, value) {
        const { state } = button;
        state.pressed = Number(value);
        button.report(410, { battery: state.battery, btn: value });
        state.pressed = undefined;
        for (const { addr, act } of state.targets[Number(value)] ?? []) {
          const channel = Math.ceil(act / 3);
          const isOn = at(addr)?.state.channels[channel - 1]?.isOn;
          const wanted = act % 3 === 0 ? !isOn : act % 3 === 1;
          at(addr)?.answer({ gateway: CONTROL, action: channel * 2 - (wanted ? 1 : 0) });
        }
      },
    },
  };
}

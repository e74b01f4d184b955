import {
  configDeviceCamera,
  currentDevices,
  type DeviceRecord,
  decodeCameraInfoByIdRoot,
  extraOf,
  server,
} from '../app';
import type { Changes, State, Use } from './changes';
import { homeOf } from './house';

type Info = Record<string, unknown>;

/** The passwords of the cameras by address. If the house had a camera twice, it would have two. */
function describe(cameras: readonly (Info | undefined)[]): State {
  const state: State = {};
  for (const { domain, password } of cameras.filter((info) => info !== undefined)) {
    const key = `new camera ${domain}`;
    state[key] = [state[key], password].filter(Boolean).join();
  }
  return state;
}
function decoded(info: Info, rootId: string): Info {
  try {
    return decodeCameraInfoByIdRoot(info, rootId);
  } catch {
    return info;
  }
}

const adding = (address: string): Use => ({
  way: 'busy',
  tap: (n) => ({
    wish: { [`new camera ${address}`]: `password ${n}` },
    act: () =>
      configDeviceCamera('Camera', {
        domain: address,
        password: `password ${n}`,
        account: 'admin',
        port: '554',
      }),
  }),
});

/** Cameras that users add by their address, with the password that they have typed */
export const streamCameras: Changes = {
  title: 'cameras with an address',
  queries: () => [],
  shown: () =>
    describe(currentDevices().map((device: DeviceRecord) => extraOf(device).camera_info as Info)),
  stored: async () =>
    describe(
      homeOf(server.world)
        .rooms.flatMap(({ rows }) => rows)
        .map(({ device, more }) => {
          const info = (more.data_extra as { camera_info?: Info } | undefined)?.camera_info;
          return info && decoded(info, device.id);
        }),
    ),
  uses: {
    'adds the garden camera': adding('192.168.1.70'),
    'adds the yard camera': adding('192.168.1.71'),
  },
  others: {},
};

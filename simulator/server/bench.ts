import { wifiGateway } from '../gateways/models';
import { newestOf, products } from '../houses/factory';
import { imageFile } from './images';
import { Done, open, Plain, Refusal, type Requests } from './request';
import { asUser } from './sessions';

const STAFF = 1;

const asStaff = (answer: Parameters<typeof asUser>[0]) =>
  asUser((asked) => {
    if (asked.user.role_id !== STAFF)
      throw new Refusal({ en: 'Only for staff.', vi: 'Chỉ dành cho nhân viên.' });
    return answer(asked);
  });

const list = asStaff(({ world, fields: { type } }) =>
  products(world)
    .filter(({ device }) => !type || device.model.kind === type)
    .map(({ device, name, more }) => ({
      ...{ id: device.id, type: device.model.kind, name, root_extra: '' },
      ...{ topicsub: device.topic, topicpub: `${device.topic}/ok` },
      ...more,
    })),
);

/** Doors and gateways ask without encryption, whatever the address says. The others take it as it is. */
const knowsNoEncryption = (kind: string) => /^(sdoor|gateway)/.test(kind);

/** Gateways that cannot take the newest firmware at once find an older one here. */
export const olderFirmware: Requests = {
  'f/2789/HS-ESP32_240617.bin': open(
    () =>
      new Plain(imageFile({ kind: wifiGateway.kind, version: 240617 }), 'application/octet-stream'),
  ),
};

/** The test bench of the maker's staff. */
export const bench: Requests = {
  'Device/getListDeviceOfDefaultUser': list,
  'Device/getListDeviceOfDefaultUserByType': list,
  'Device/getListVersion': asStaff(({ world, origin }) =>
    newestOf(world).map(({ kind, version }) => {
      const url = `${origin}main/firmware/${kind}-${version}.bin`;
      return {
        device_type: kind,
        version_code: version,
        url_update: knowsNoEncryption(kind) ? url.replace(/^http:/, 'https:') : url,
      };
    }),
  ),
  // Whoever knows the secret of the signature may let a product go.
  'Device/removeUserDefault': ({ world, fields }) => {
    const all = products(world);
    const place = all.findIndex(({ device }) => device.id === fields.device_id);
    if (place < 0)
      throw new Refusal({
        en: 'It does not belong to the factory.',
        vi: 'Thiết bị không thuộc tài khoản mặc định.',
      });
    const [gone] = all.splice(place, 1);
    return new Done({
      en: `${gone?.name} has left the factory.`,
      vi: `${gone?.name} đã rời tài khoản mặc định.`,
    });
  },
};

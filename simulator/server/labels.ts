import { Refusal, type Requests } from './request';

/** What the factory knows of a device by the code on its label, which holds its root id here. */
export const labels: Requests = {
  'label/get_info': ({ world, fields }) => {
    const device = world.devices.get(fields.qr_code ?? '');
    if (!device) throw new Refusal({ en: 'Nobody knows this code.', vi: 'Không nhận ra mã này.' });
    return { root_id: device.id, num_device: device.channels };
  },
};

import { placedOf, setMeta } from './devices';
import type { Requests } from './request';
import { asUser } from './sessions';

export const gates: Requests = {
  'Device/updateBlindWifi': asUser(({ world, user, fields }) => {
    const id = String(placedOf(world, user, fields.device_id).row.id);
    return (['classify', 'direction'] as const).flatMap((key) => {
      const value = fields[key];
      return value === undefined ? [] : [setMeta(world, id, `blindwifi_${key}`, value)];
    });
  }),
};

import { signs } from './drawings/signs';
import { drawnAll } from './drawn';

const sign = drawnAll(signs);

/** The app's drawings by name, in groups. */
export const SvgRegistry = {
  /** states and figures of devices */
  CTTB: {
    signal0: sign.sim0,
    signal2: sign.sim1,
    signal3: sign.sim2,
    signal4: sign.sim3,
    signal5: sign.sim4,
    percent0: sign.tank0,
    percent10: sign.tank1,
    percent50: sign.tank2,
    percent80: sign.tank3,
    percentFull: sign.tank4,
    autoBuoy: sign.tankAuto,
  },
  fanOEM: { swing: sign.swing, smartMode: sign.smart },
};

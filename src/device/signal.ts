/** Bars of a signal, 0 to 4: the first limit that the measured value reaches counts. */
const bars =
  (...limits: [number, number, number, number]) =>
  (value: number): number => {
    const reached = limits.findIndex((limit) => value >= limit);
    return reached < 0 ? 0 : 4 - reached;
  };

/** from dBm */
export const wifiStrengthFromRssi = bars(-50, -60, -70, -100);
/** from the value that devices with a SIM card report */
export const simStrengthFromRssi = bars(22, 15, 8, 0);
/** from the `SignalLevel` of a camera, which knows no two bars */
export const vizoCameraStrengthFromRssi = bars(81, 61, 61, 0);

import type { Device, Frame } from './device';
import type { EnergyState } from './energy';
import { teach } from './firmware';

// The rig on which breakers and meters are calibrated: all that stand on it measure the same.

/** W, V and °C */
const LOAD = { watts: 1500, volts: 230.4, degrees: 28 };
/** mA that leak past the load in the first and the second measurement */
const LEAKS = { 1: 30, 2: 10 };
/** what the coil of a meter makes of a mA */
const COIL = 70;
/** ms */
const MEASURES = 250;

/** codes of a measurement, and of the coefficient by which it is corrected */
const APPLY = 201;
const readingCodeOf = ({ model }: Device) => (model.kind.startsWith('atmsw') ? 200 : 210);

const tenths = (value: number) => Math.round(value * 10);

function measure(device: Device<EnergyState>, time: 1 | 2, skew: number, alpha: number): Frame {
  const watts = (LOAD.watts * skew * alpha) / 1000;
  const common = {
    ...{ time, voltages: tenths(LOAD.volts), currents: tenths(watts / LOAD.volts) },
    temperature: tenths(LOAD.degrees),
  };
  if (readingCodeOf(device) === 200)
    return { ...common, average: Math.round(watts), activepower: Math.round(watts * 2) };
  const average = LEAKS[time] * COIL;
  const { a, b } = device.state.line;
  // Out of the box it does not know yet how much that is.
  const leak = skew === 1 ? tenths(LEAKS[time]) : Math.round((a * average + b) / 1000);
  return { ...common, average, activepower: Math.round(watts), curr_leak: leak };
}

/**
 * Puts a device on the rig. `skew`: by what it measures wrongly; 1 for the reference. `refusal`: what staff have not
 * tried of it yet: 2 its button, 3 its lever, 4 the test of its leak.
 */
export function putOnRig(device: Device<EnergyState>, skew: number, refusal?: number) {
  const code = readingCodeOf(device);
  teach(
    device as Device,
    {
      *[code]() {
        yield MEASURES;
        return refusal ? { result: refusal } : measure(device, 1, skew, device.state.alpha);
      },
      *[APPLY](_: Device, { alpha, save }: Frame) {
        device.report(APPLY, { result: 1 });
        if (save) {
          device.state.alpha = Number(alpha);
          return undefined;
        }
        yield MEASURES;
        device.report(code, measure(device, 2, skew, Number(alpha) || device.state.alpha));
        return undefined;
      },
    } as never,
    {},
  );
}

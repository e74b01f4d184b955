import { useEffect, useRef, useState } from 'react';
import { confirm } from '../../app/alert';
import { FlagGlobal } from '../../app/flags';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { checkOnline } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { Frame } from '../../device/family';
import { MqttControlNew } from '../../device/mqtt/send';
import { orderDevice, tellSetting } from '../../device/settings';
import { ATMCmd, ElMeterCmd } from '../commands';
import { resetCalibElMeterValue, resetCalibValue, resetCalibValueByDevice } from '../slices';
import { coefficientOf, judge, leakLineOf, type Measured, type Pair } from './calibration';

/** pairs that a series takes */
const SERIES = 5;
/** ms that a device may take to measure */
const MEASURES = 15_000;

const overBroker = {
  send: (device: DeviceRecord, command: string) => MqttControlNew.sendCmd(device, command),
};

/** How breakers and meters are told, and under which code they send what they have measured. */
const ofBreakers = {
  reading: ATMCmd.KEY_CALIB_START,
  start: (kind: string, _isReference: boolean) => ATMCmd.getCmdStartCalib(kind),
  apply: ATMCmd.getCmdSendHSCalib,
  forget: resetCalibValue,
};
const ofMeters = {
  reading: ElMeterCmd.KEY_CALIB_ELMETER_START,
  start: (kind: string, isReference: boolean) =>
    ElMeterCmd.getCmdStartCalibElMeter(kind, isReference ? 1 : undefined),
  apply: ElMeterCmd.getCmdSendHSCalibW,
  forget: resetCalibElMeterValue,
};

function lineCommand(kind: string, measured: Measured) {
  const { a, b } = leakLineOf(kind, measured);
  return ElMeterCmd.getCmdSendHSCalibElMeter(a, b, kind);
}

/** Has a device measure; nothing when it says that it is not ready, of which staff have heard then. */
async function measure(device: DeviceRecord, command: string, code: number, time: 1 | 2) {
  const answer = await orderDevice({
    ...{ device, command, answers: [code], timeout: MEASURES, send: overBroker.send },
    isAnswer: (reply: Frame) => reply.time === undefined || Number(reply.time) === time,
    refusal: () => undefined,
  });
  return answer.time === undefined ? undefined : answer;
}

const nobody: Pair = { reference: undefined, device: undefined };
const unmeasured: Measured = { first: nobody, second: nobody };

/** Leads a device through its calibration against a reference that measures the same load. */
export function useCalibration(device: DeviceRecord, reference: DeviceRecord | undefined) {
  const { root_type: kind, root_id } = device;
  const isBreaker = FunctionCustom.isTypeATM(kind);
  const way = isBreaker ? ofBreakers : ofMeters;
  const { calib, calibSaveHSSuccess } = useAppSelector(({ atm, elMeter }) =>
    isBreaker ? atm : elMeter,
  );
  const [rows, setRows] = useState<Pair[]>([]);
  const [picked, setPicked] = useState<number>();
  const [mayRepeat, setMayRepeat] = useState(false);
  /** the coefficient with which the device has measured the second time */
  const [tried, setTried] = useState(0);
  const [status, setStatus] = useState<string>();
  const isOpen = useRef(true);
  const forget = () => {
    appStore.dispatch(way.forget());
    appStore.dispatch(resetCalibValueByDevice());
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was measured before was another device
  useEffect(() => {
    forget();
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const readingOf = (rootId: string | undefined, value: 'calibValue1' | 'calibValue2') =>
    (rootId && calib[rootId]?.[value]) || undefined;
  const pairOf = (value: 'calibValue1' | 'calibValue2'): Pair => ({
    reference: readingOf(reference?.root_id, value),
    device: readingOf(root_id, value),
  });
  const measured: Measured = { first: pairOf('calibValue1'), second: pairOf('calibValue2') };
  const alpha = picked === undefined ? 0 : coefficientOf(kind, rows[picked] as Pair);

  /** Says which of the two is missing. */
  const checkDeviceNotSelect = () => {
    const missing = [device, reference].find((one) => one && !checkOnline(one));
    if (missing) flashMessageShowError(translate('deviceSilent', { nameDevice: missing.name }));
    return !!missing;
  };

  /** Shows what is done, and what went wrong with it. */
  const during = async (text: string, work: () => Promise<unknown>) => {
    setStatus(text);
    try {
      await work();
    } catch (error) {
      if (isOpen.current) flashMessageShowError(error);
    }
    setStatus(undefined);
  };
  const measureBoth = async (time: 1 | 2, command: (isReference: boolean) => string) => {
    const ask = (one: DeviceRecord, isReference: boolean) =>
      measure(one, command(isReference), way.reading, time);
    const [standard, own] = await Promise.all([
      reference ? ask(reference, true) : undefined,
      ask(device, false),
    ]);
    return own && (standard || !reference) ? { reference: standard, device: own } : undefined;
  };

  const onRun1 = () => {
    if (checkDeviceNotSelect()) return;
    return during('Đang đo lần 1', async () => {
      let count = rows.length;
      do {
        forget();
        const pair = await measureBoth(1, (isReference) =>
          way.start((isReference && reference?.root_type) || kind, isReference),
        );
        if (!pair || !isOpen.current) return;
        setRows((known) => [...known, pair]);
        setMayRepeat(true);
        count++;
      } while (count < SERIES);
    });
  };

  const run2 = () => {
    if (checkDeviceNotSelect()) return;
    if (!mayRepeat)
      return flashMessageShowError(
        'Đo lần 2 đã được thực hiện, Vui lòng ấn đo lần một trước khi đo lần 2',
      );
    if (alpha <= 0)
      return flashMessageShowError('Hệ số cần lớn hơn 0, và chọn ít nhất một thông số calib');
    setMayRepeat(false);
    setTried(alpha);
    return during('Đang đo lần 2', () =>
      measureBoth(2, (isReference) =>
        way.apply(isReference ? 0 : alpha, false, (isReference && reference?.root_type) || kind),
      ),
    );
  };

  const doSave = () =>
    during('Đang lưu', async () => {
      const keep = way.apply(alpha, true, kind);
      const commands = isBreaker ? [keep] : [keep, lineCommand(kind, measured)];
      FlagGlobal.isSaveCalib = isBreaker;
      FlagGlobal.isSaveCalibNew[root_id] = !isBreaker;
      await tellSetting(device, commands, { ...overBroker, done: 'success' });
      FlagGlobal.isSaveCalib = false;
      delete FlagGlobal.isSaveCalibNew[root_id];
    });
  const save = async () => {
    // Who has picked another row since knows nothing of its error.
    const isTried = alpha === tried;
    const { refusal, isPassing, doubts } = judge(kind, alpha, isTried ? measured : unmeasured);
    const tell = isPassing ? flashMessageShowWarning : flashMessageShowError;
    if (refusal) return tell(refusal);
    const isSure =
      doubts.length === 0 ||
      (await confirm({
        title: 'Cảnh báo',
        message: doubts.map((doubt) => `${doubt}\n`).join(''),
        ok: 'Tiếp tục',
        cancel: translate('cancel'),
      }));
    if (isSure) await doSave();
  };

  /** Corrects the reference itself. */
  const onSubmit = (text: string) => {
    const value = Number.parseInt(text, 10);
    if (!(value >= 1)) return flashMessageShowError('Hệ số > 1');
    if (!reference) return flashMessageShowError('Chưa chọn thiết bị chuẩn');
    return during('Đang lưu', () =>
      tellSetting(reference, way.apply(value, true, reference.root_type), {
        ...overBroker,
        done: 'success',
      }),
    );
  };

  return {
    ...{ rows, picked, tried, measured, status, isSaved: calibSaveHSSuccess },
    ...{ pick: setPicked, onRun1, run2, save, onSubmit },
  };
}

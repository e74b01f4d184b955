import { useEffect, useState } from 'react';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { getDeviceById } from '../../device/lookup';
import { updateDevice } from '../../device/slices/room';
import {
  closeBlindSettingPercent,
  openBlind,
  openBlindSettingPercent,
  stopBlindSettingPercent,
} from './commands';

/** root ids of the curtains whose rail is being measured */
const measured = new Set<string>();

/** Its answers to the steps have codes that otherwise tell of its radio remote. */
export const isMeasuring = ({ root_id }: DeviceRecord) => measured.has(root_id);

/** What the button of each step tells the curtain. The person watches until it has done so. */
const commands = [
  openBlind,
  closeBlindSettingPercent,
  openBlindSettingPercent,
  stopBlindSettingPercent,
];
export const DONE_STEP = commands.length + 1;
/** closes the curtain for good: the person is asked first */
const STEP_TO_CONFIRM = 2;

/** The steps, from 1, in which a curtain learns how long its rail is. */
export function BaseBlindLogic(device: DeviceRecord) {
  const [step, setStep] = useState(1);
  const [isShowReloadModal, setShowReloadModal] = useState(false);
  const [isShowWarningStep3Modal, setShowWarningStep3Modal] = useState(false);

  const { root_id } = device;
  useEffect(() => {
    measured.add(root_id);
    return () => void measured.delete(root_id);
  }, [root_id]);

  const doNextStep = () => {
    setShowWarningStep3Modal(false);
    if (step < DONE_STEP) {
      commands[step - 1]?.(device);
      setStep(step + 1);
      return;
    }
    const record = getDeviceById(device.id);
    if (record) {
      record.has_pcn = 1;
      appStore.dispatch(updateDevice(record));
    }
    RootNavigator.goBack();
  };
  return {
    step,
    nextStep: () => (step === STEP_TO_CONFIRM ? setShowWarningStep3Modal(true) : doNextStep()),
    doNextStep,
    doReload: () => {
      setShowReloadModal(false);
      setStep(1);
    },
    isShowReloadModal,
    setShowReloadModal,
    isShowWarningStep3Modal,
    setShowWarningStep3Modal,
  };
}

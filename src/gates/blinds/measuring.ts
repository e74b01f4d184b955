import { useEffect, useState } from 'react';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { getDeviceById } from '../../device/lookup';
import { updateDevice } from '../../device/slices/room';
import { measureStep, STEP_COUNT } from './commands';

/** root ids of the curtains whose rail is being measured */
const measured = new Set<string>();

/** Its answers to the steps have codes that otherwise tell of its radio remote. */
export const isMeasuring = ({ root_id }: DeviceRecord) => measured.has(root_id);

export const DONE_STEP = STEP_COUNT + 1;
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

  const [isMoving, setMoving] = useState(false);
  const doNextStep = async () => {
    setShowWarningStep3Modal(false);
    if (step < DONE_STEP) {
      setMoving(true);
      if (await measureStep(device, step)) setStep(step + 1);
      setMoving(false);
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
    isMoving,
    nextStep: () => (step === STEP_TO_CONFIRM ? setShowWarningStep3Modal(true) : void doNextStep()),
    doNextStep: () => void doNextStep(),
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

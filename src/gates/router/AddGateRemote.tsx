import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { ModalLearnRf } from '../../components/devices/ModalLearnRf';
import { ModalTextInput } from '../../components/dialogs/ModalTextInput';
import { BarButton } from '../../components/pages/BarButton';
import { letLearn } from '../../device/askForState';
import { mayTellSetting } from '../../device/maySet';
import { nameRadioRemote } from '../../entrances/remotes/remotes';
import { setGateRf } from '../../entrances/slices';
import { GateZovCmd } from '../GateZovCmd';

const MAX_NAME = 30;
const faultOf = (name: string): TextKey | undefined => {
  if (!name.trim()) return 'dataNull';
  return name.trim().length > MAX_NAME ? 'door.remoteNameLong' : undefined;
};

/** ms that the server needs to hear of a new remote from the gate */
const KNOWN = 1000;

interface LearnAtGateProps {
  gate: DeviceRecord;
  isVisible: boolean;
  onHind: () => void;
}

/** Asks for the name of the new remote, then waits until the gate has heard it. */
function LearnAtGate({ gate, isVisible, onHind }: LearnAtGateProps) {
  const serial = useAppSelector((state) => state.gateRf.gateRfId);
  const [fault, setFault] = useState<TextKey>();
  const [isWaiting, setWaiting] = useState(false);
  // Other phones hear of the new remote too: only the one that was asked to learn it names it.
  const name = useRef<string>(undefined);

  const close = () => {
    setFault(undefined);
    setWaiting(false);
    onHind();
  };
  const learn = (text: string) => {
    const found = faultOf(text);
    setFault(found);
    if (found) return;
    name.current = text;
    letLearn(gate, GateZovCmd.getCmdAddRf(gate.root_type), close);
    setWaiting(true);
  };

  const end = useEffectEvent(() => isWaiting && close());
  const { responseRf } = gate;
  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer about a remote ends it
  useEffect(() => void end(), [responseRf]);

  const save = useEffectEvent((learned: string) => {
    const chosen = name.current;
    name.current = undefined;
    appStore.dispatch(setGateRf(null));
    if (chosen) setTimeout(() => nameRadioRemote(gate, learned, chosen), KNOWN);
  });
  useEffect(() => {
    if (serial !== null) save(serial);
  }, [serial]);

  return (
    <>
      <ModalTextInput
        isVisible={isVisible && !isWaiting}
        title={translate('door.addRf')}
        inputLabel={translate('door.nameRf')}
        yesText={translate('add')}
        errMessage={fault && translate(fault)}
        keepTextAfterSubmit
        onHind={close}
        onSubmit={learn}
      />
      <ModalLearnRf
        isVisible={isVisible && isWaiting}
        title={translate('door.addRf')}
        hint={translate('door.deRemoteBle')}
        onHind={close}
      />
    </>
  );
}

/** the most that the controller keeps */
const MAX_REMOTES = 8;

/** The button that lets the controller of a gate learn a remote. */
export function AddGateRemote({ device: gate }: { device: DeviceRecord }) {
  const [isOpen, setOpen] = useState(false);
  const add = () => {
    if (!mayTellSetting(gate)) return;
    if ((gate.listRf?.length ?? 0) >= MAX_REMOTES) flashMessageShowWarning(translate('maxRfText'));
    else setOpen(true);
  };
  return (
    <>
      <BarButton icon="plus" label={translate('door.addRemote')} onPress={add} />
      <LearnAtGate gate={gate} isVisible={isOpen} onHind={() => setOpen(false)} />
    </>
  );
}

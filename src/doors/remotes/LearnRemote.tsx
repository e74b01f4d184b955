import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { ModalLearnRf } from '../../components/ModalLearnRf';
import { ModalTextInput } from '../../components/ModalTextInput';
import { sendCommand } from '../../device/mqtt/send';
import { GateZovCmd } from '../GateZovCmd';
import { setGateRf, setTextErrorRemoteDoor } from '../slices';
import { nameRadioRemote } from './remotes';

export type RemoteSort = 'radio' | 'bluetooth';

const texts: Record<RemoteSort, { title: TextKey; hint: TextKey }> = {
  radio: { title: 'door.addRf', hint: 'door.popupSupportRF' },
  bluetooth: { title: 'door.addZELR4', hint: 'door.popupSupportBLE' },
};

interface LearnAtDoorProps {
  door: DeviceRecord;
  /** what the door waits for; nothing when left out */
  sort: RemoteSort | undefined;
  onEnd: () => void;
}

/** Stands until the door has taken or refused a remote. */
export function LearnAtDoor({ door, sort, onEnd }: LearnAtDoorProps) {
  const error = useAppSelector((state) => state.door.errorAddRemoteDoor);
  const [shown, setShown] = useState<RemoteSort>('radio');
  if (sort && sort !== shown) setShown(sort);
  const end = useEffectEvent(() => {
    // Why it was refused stays until the person has read it.
    if (sort && !appStore.getState().door.errorAddRemoteDoor) onEnd();
  });
  const { responseRf, responseRemote } = door;
  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer about a remote ends it
  useEffect(() => end(), [responseRf, responseRemote]);
  useEffect(() => {
    if (sort) appStore.dispatch(setTextErrorRemoteDoor(null));
  }, [sort]);
  return (
    <ModalLearnRf
      isVisible={!!sort}
      title={translate(texts[shown].title)}
      hint={translate(texts[shown].hint)}
      error={error}
      onHind={onEnd}
    />
  );
}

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
export function LearnAtGate({ gate, isVisible, onHind }: LearnAtGateProps) {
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
    sendCommand(gate, GateZovCmd.getCmdAddRf(gate.root_type));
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

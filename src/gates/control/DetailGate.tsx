import { useState } from 'react';
import { INDEX_SENSOR_GATE_CLOSE, INDEX_SENSOR_GATE_OPEN } from '../../app/constants/gates';
import { KEY_NAME_GATE_BUTTON } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { addMetaDevice } from '../../app/server/meta';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { SettingChoice } from '../../components/SettingRows';
import { changeDevice } from '../../device/changes';
import type { InfoSectionProps } from '../../device/family';
import { getRootType } from '../../device/frameKey';
import { maySet, mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { GateCmd, GateMetaKey } from '../GateCmd';
import { buttonsOf } from './buttons';

const { VAL_SENSOR_TYPE1, VAL_SENSOR_TYPE2 } = GateCmd;

/** The level that each end sensor reports when the gate is there; the open end first. */
function sensorTypesOf({ gate_sensor_type }: DeviceRecord): number[] {
  const known = gate_sensor_type?.value.split(',') ?? [];
  return [INDEX_SENSOR_GATE_OPEN, INDEX_SENSOR_GATE_CLOSE].map((end) =>
    equalVal(known[end] ?? '', VAL_SENSOR_TYPE2) ? VAL_SENSOR_TYPE2 : VAL_SENSOR_TYPE1,
  );
}

async function saveSensorType(gate: DeviceRecord, end: number, type: number) {
  const types = sensorTypesOf(gate).map((known, at) => (at === end ? type : known));
  try {
    const { data } = await addMetaDevice(gate.id, GateMetaKey.Gate_SENSOR_TYPE, types.join());
    appStore.dispatch(changeDevice(gate, { gate_sensor_type: data }));
    sendCommand(gate, GateCmd.getCmdGetEspInfo(getRootType(gate)));
  } catch (error) {
    flashMessageShowError(error);
  }
}

interface EndSensorProps {
  gate: DeviceRecord;
  end: number;
  icon: string;
  title: TextKey;
}

function EndSensor({ gate, end, icon, title }: EndSensorProps) {
  const [isSaving, setSaving] = useState(false);
  const choose = async (type: number) => {
    setSaving(true);
    await saveSensorType(gate, end, type);
    setSaving(false);
  };
  const choices = [
    { value: VAL_SENSOR_TYPE1, text: translate('gate.sensorType1') },
    { value: VAL_SENSOR_TYPE2, text: translate('gate.sensorType2') },
  ];
  return (
    <SettingChoice
      icon={icon}
      text={translate(title)}
      sub={choices.find(({ value }) => value === sensorTypesOf(gate)[end])?.text}
      choices={choices}
      mayChange={() => mayTellSetting(gate)}
      isSaving={isSaving}
      onChoose={choose}
    />
  );
}

/** What can be set on a gate with buttons: the sensors at its ends, and each button. */
export const DetailGate = ({ device: gate }: InfoSectionProps) => (
  <>
    <EndSensor gate={gate} end={INDEX_SENSOR_GATE_OPEN} icon="leak" title="gate.sensorOpen" />
    <EndSensor gate={gate} end={INDEX_SENSOR_GATE_CLOSE} icon="leak-off" title="gate.sensorClose" />
    {buttonsOf(gate).map(({ id, name }, index) => (
      <MenuItem
        key={id}
        icon="gesture-tap-button"
        text={name}
        sub={translate('gate.descriptionButtonChild', { name })}
        right={<RightActionIcon />}
        onPress={() =>
          maySet(gate) &&
          RootNavigator.navigate(KEY_NAME_GATE_BUTTON, { deviceId: gate.id, index: index + 1 })
        }
      />
    ))}
  </>
);

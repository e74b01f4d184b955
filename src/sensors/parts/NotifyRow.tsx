import { useState } from 'react';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { SettingChoice } from '../../components/SettingRows';
import { maySet } from '../../device/maySet';
import { changeNotify } from '../notify';

/** Whether people hear what happens at a device. */
export function NotifyRow({ device, title }: { device: DeviceRecord; title: TextKey }) {
  const [isSaving, setSaving] = useState(false);
  const choose = async (isOn: boolean) => {
    setSaving(true);
    await changeNotify(device, isOn);
    setSaving(false);
  };
  return (
    <SettingChoice
      icon="bell-ring-outline"
      text={translate(title)}
      sub={translate(equalVal(device.enable_notify, 1) ? 'on' : 'off')}
      choices={[
        { value: true, text: translate('on') },
        { value: false, text: translate('off') },
      ]}
      mayChange={() => maySet(device)}
      isSaving={isSaving}
      onChoose={choose}
    />
  );
}

import { type ReactNode, useState } from 'react';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import type { CollectionRecord } from '../../automation/records';
import { SettingChoice } from '../../components/devices/SettingRows';
import { EditorSection } from '../../components/rows/EditorSection';

type Host = 'gateway' | 'server';
const labels: Record<Host, TextKey> = {
  gateway: 'alarm.onGateway',
  server: 'alarm.onServer',
};

interface HostChoice {
  /** The gateway that will run it; undefined for the server */
  gateway?: DeviceRecord;
  /** Whether a gateway stores the existing one */
  isLAN: boolean;
  /** True if this gateway can't store it any more. It can't move, because its id is only valid there. */
  isElsewhere: boolean;
  /** Lets the user choose. Null if there is no choice. */
  choice: ReactNode;
}

/**
 * Where an automation or link runs: existing ones stay on the gateway or server that stores them. `possible`: the gateway that
 * could run it.
 */
export function useHost(
  known: CollectionRecord | undefined,
  possible: DeviceRecord | undefined,
): HostChoice {
  const isLAN = known?.gatewayId !== undefined;
  const [host, setHost] = useState<Host>(!known || isLAN ? 'gateway' : 'server');
  const gateway = host === 'gateway' ? possible : undefined;
  const choice = (
    <EditorSection>
      <SettingChoice
        icon="database-clock-outline"
        text={translate('alarm.host')}
        sub={translate(labels[host])}
        choices={(Object.keys(labels) as Host[]).map((value) => ({
          value,
          text: translate(labels[value]),
        }))}
        onChoose={setHost}
      />
    </EditorSection>
  );
  return {
    gateway,
    isLAN,
    isElsewhere: isLAN && gateway?.id !== known.gatewayId,
    choice: known || !possible ? null : choice,
  };
}

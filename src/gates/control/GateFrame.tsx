import type { ReactNode } from 'react';
import { View } from 'react-native';
import { KEY_NAME_SETUP_PASSWORD_DOOR } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { useTheme } from '../../app/theme/theme';
import { EntranceFrame, EntranceWarning, mayAdvance } from '../../entrances/EntranceFrame';
import { hasPassword } from '../commands';
import { GatePhotoButton } from './GatePhotoButton';
import { GatePicture } from './GatePicture';

interface GateFrameProps {
  gate: DeviceRecord;
  /** how far each wing is open, in percent */
  positions: readonly number[];
  state: string;
  /** what it can be told */
  children: ReactNode;
}

/** What the screens of all gates have in common. */
export function GateFrame({ gate, positions, state, children }: GateFrameProps) {
  const photo = gate.gate_image?.value;
  return (
    <EntranceFrame
      device={gate}
      state={state}
      picture={
        <View>
          <GatePicture positions={positions} photo={photo && ApiUrlTable.urlImage(photo)} />
          <GatePhotoButton gate={gate} />
        </View>
      }
      warnings={<PasswordWarning gate={gate} />}
    >
      {children}
    </EntranceFrame>
  );
}

function PasswordWarning({ gate }: { gate: DeviceRecord }) {
  const { btnRed } = useTheme();
  if (hasPassword(gate)) return null;
  return (
    <EntranceWarning
      device={gate}
      text="gate.txtWarningGatePasswordNotExits"
      hiddenBy="hide_pass_gate"
      color={btnRed}
      onPress={() =>
        mayAdvance(gate) &&
        RootNavigator.navigate(KEY_NAME_SETUP_PASSWORD_DOOR, { deviceId: gate.id })
      }
    />
  );
}

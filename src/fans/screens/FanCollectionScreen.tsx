import { useState } from 'react';
import { type Asker, answer } from '../../app/navigation/asker';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import type { FanState } from '../oem/FanOemCmd';
import { changes, isDC, speedOf, speedText } from '../oem/state';
import { FanOemKeys } from '../parts/FanOemKeys';
import { FanPage } from '../parts/FanPage';

interface PickParams {
  /** the state that was chosen before */
  picked?: FanState;
  asker: Asker<FanState>;
  /** Timers know levels only, and no lamp. */
  isTimer?: boolean;
}

/** Chooses how a fan shall run later. The fan is told nothing. */
export const FanCollectionScreen = ({ route }: DeviceRoute<PickParams>) => (
  <IfDevice route={route}>{(device) => <Picking {...route.params} fan={device} />}</IfDevice>
);

function Picking({ fan, picked, asker, isTimer }: PickParams & { fan: DeviceRecord }) {
  const [state, setState] = useState<FanState>(picked ?? changes.level(1));
  const change = (part: FanState) => setState({ ...state, ...part });
  return (
    <ScreenFrame
      title={fan.name}
      action={{
        text: translate('done'),
        onPress: () => {
          answer(asker, state);
          RootNavigator.goBack();
        },
      }}
    >
      <FanPage
        text={speedText(state)}
        speed={speedOf(state)}
        speedLabel={translate('fanSpeed')}
        onSpeed={isDC(fan) && !isTimer ? (pcn) => change(changes.percent(pcn)) : undefined}
      >
        <FanOemKeys
          fan={fan}
          state={state}
          onChange={change}
          onLamp={isTimer ? undefined : (lamp) => change({ lamp })}
        />
      </FanPage>
    </ScreenFrame>
  );
}

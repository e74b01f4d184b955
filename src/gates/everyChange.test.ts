import { inAllDevices, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { apiUpdateInfoBlindwifi } from './blinds/settings';
import { buttonsOf } from './control/buttons';
import { onUpdateInfoGate } from './control/requests';

const gate = () => deviceOf('Back gate');
const blind = () => deviceOf('Study blind');
const buttons = inAllDevices((device) => buttonsOf(device).map(({ name }) => name));
const panels = inAllDevices(
  ({ name, blindwifi_classify }) => `${name} ${blindwifi_classify?.value}`,
);

testChanges({
  'Device/updateGate': [
    buttons,
    () => onUpdateInfoGate(gate(), { id: buttonsOf(gate())[0]?.id ?? 1, name: 'Late' }),
  ],
  'Device/updateBlindWifi': [panels, () => apiUpdateInfoBlindwifi(blind(), 'classify', '3')],
});

import type { Numeric } from '../app/records';
import { myToken } from '../app/session';
import { extraOf } from '../device/records/extraOf';
import { remoteNamesQuery, renameRemote } from '../device/settings/remoteNames';
import { inAllDevices, listOf, testChanges } from '../testChanges';
import { deviceOf, server } from '../testServer';
import { removePattern, savePattern } from './password/password';
import { nameRadioRemote } from './remotes/remotes';
import { setVoiceAccess } from './settings/voiceAccess';

const door = () => deviceOf('Shop door');
const radioRemotes = inAllDevices((device) => {
  const named = extraOf(device).remote as { id: Numeric; name: string }[] | undefined;
  return named?.map(({ id, name }) => `${id} ${name}`);
});
const bluetoothRemotes = listOf(
  () => remoteNamesQuery(door().root_id),
  ({ name }) => name,
);

const voiceAccess = inAllDevices(({ gg_access }) => String(gg_access));
const patterns = inAllDevices(({ pass }) => String(!!pass));

testChanges(
  {
    'Device/updateDeviceRoot': [voiceAccess, () => setVoiceAccess(door(), true)],
    'Device/deleteMeta': [patterns, () => removePattern(door())],
    'Device/linkRemoteDevice': [radioRemotes, () => nameRadioRemote(door(), '4711', 'Late')],
    'Device/updateRemoteName': [
      bluetoothRemotes,
      () => renameRemote(door().root_id, bluetoothRemotes.last().id, 'Late'),
    ],
  },
  async () => {
    await server.execute('Device/linkRemoteDevice', {
      token_id: myToken(),
      root_id: door().root_id,
      mac: 'A1B2C3D4E5F6',
    });
    await savePattern(door(), '012');
  },
);

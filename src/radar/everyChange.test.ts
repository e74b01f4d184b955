import { renameRemote } from '../device/settings/remoteNames';
import { listOf, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { bathroomRemotesQuery } from './bathroom/remotes';

const heater = () => deviceOf('Bathroom heater');
const remotes = listOf(
  () => bathroomRemotesQuery(heater()),
  ({ name }) => name,
);

testChanges({
  'Device/updateRemoteName: of a bathroom': [
    remotes,
    () => renameRemote(heater().root_id, remotes.last().id, 'At the door'),
  ],
});

import { loadNow } from '../app/server/change';
import { signedInUser } from '../app/session';
import { dataOf, inAllDevices, listOf, testChanges } from '../testChanges';
import { deviceOf, server } from '../testServer';
import { addFirstScenes } from './firstScenes';
import { sortLamps } from './lampRecords';
import { lampsOf } from './ledNetwork';
import {
  deleteRemoteDevice,
  linkRemoteDevice,
  serverRemotesQuery,
  updateRemoteName,
} from './remotes';
import { linkStairSwitch, sensorOf, stairSensorQuery, unlinkStairSwitch } from './stairSensor';
import {
  addTopic,
  deleteTopic,
  isHeader,
  isSuggested,
  type LedTopic,
  saveSuggested,
  saveTopic,
  type TopicEntry,
  topicsQuery,
} from './topics';

const lamp = () => deviceOf('Ceiling spots');
const textOfScene = (entry: TopicEntry) =>
  isHeader(entry) ? '' : `${entry.name} ${isSuggested(entry)} ${entry.group_data.length}`;
const scenes = listOf(() => topicsQuery(lamp().id), textOfScene);
const lastScene = () => scenes.last() as LedTopic;
const allHidden = () => scenes.all().map((entry) => ({ ...entry, suggest: 0 }));
const all = { name: 'Night', brightness: 10, warmth: 80, group_id: -1 };
const night = { name: 'Night', group_data: [all] };

const remotes = listOf(
  () => serverRemotesQuery(lamp().root_id),
  ({ name }) => name,
);

const stairs = () => deviceOf('Stair lamp');
const stairSensor = dataOf(
  () => stairSensorQuery(stairs().id),
  (link) => [sensorOf(link)],
);

testChanges(
  {
    'Dled/addTopic': [scenes, () => addTopic(lamp(), night)],
    'Dled/updateTopic': [scenes, () => saveTopic(lamp(), lastScene(), night)],
    'Dled/updateSuggestTopic': [scenes, () => saveSuggested(lamp(), allHidden())],
    'Dled/deleteTopic': [scenes, () => deleteTopic(lamp(), lastScene())],
    'Dled/addMultiTopic': [
      listOf(() => topicsQuery(deviceOf('Fan').id), textOfScene),
      () => addFirstScenes(deviceOf('Fan').id),
    ],
    'Dled/updateIndex': [
      inAllDevices(({ name, index_root }) => `${name} ${index_root}`),
      () => sortLamps(lampsOf(lamp()).reverse()),
    ],
    'Device/updateRemoteName: of lamps': [
      remotes,
      () => updateRemoteName(lamp().root_id, remotes.last().id, 'Bedside'),
    ],
    'Device/deleteRemoteDevice: of lamps': [
      remotes,
      () => deleteRemoteDevice(lamp().root_id, remotes.last()),
    ],
    'Collection/linkStairSwitch': [
      stairSensor,
      () => linkStairSwitch(stairs(), deviceOf('Sensor below')),
    ],
    'Collection/deleteAuto: sensor of a stair light': [
      stairSensor,
      () => unlinkStairSwitch(stairs()),
    ],
  },
  async () => {
    await linkRemoteDevice(lamp().root_id, { mac: '01,02,03,04,05,06' });
    await linkStairSwitch(stairs(), deviceOf('Hall motion'));
  },
);

test('doesn’t overwrite a scene that another phone has changed or deleted since it was opened', async () => {
  const load = async () => (await loadNow(topicsQuery(lamp().id))).at(-1) as LedTopic;
  const request = (path: string, fields: Record<string, string>) =>
    server.execute(path, {
      token_id: signedInUser().token_id,
      device_id: lamp().id,
      ...fields,
    });
  const opened = await load();
  await saveTopic(lamp(), opened, night);
  // Changes by this phone don't count.
  await saveTopic(lamp(), opened, { ...night, name: 'Late' });
  const id = String(opened.id);
  await request('Dled/updateTopic', { id, name: 'Dinner', suggest: '0', group_data: '[]' });
  await expect(saveTopic(lamp(), opened, night)).rejects.toMatchObject({ key: 'entryChanged' });
  expect(await load()).toMatchObject({ name: 'Dinner' });
  await request('Dled/deleteTopic', { id });
  await expect(saveTopic(lamp(), opened, night)).rejects.toMatchObject({ key: 'entryGone' });
});

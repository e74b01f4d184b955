import { confirm } from '../app/alert';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { done, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { translate } from '../app/texts/translate';
import type { Bench } from '../device/bench';
import { HsrfCmd } from '../device/frames/HsrfCmd';
import { getDeviceListByTopicPub } from '../device/lookup';
import { MQTTControl } from '../device/mqtt/send';
import { askHub } from '../device/radio/hubs';
import type { RfHub } from '../device/radio/requests';
import { getDetailRfTeam, letGo, type RfHubEntry, withDevice } from './rfTeams';

/** Hubs on their way into a team that stand in another house than the one on screen, by their topic. */
const visitors = new Map<string, DeviceRecord>();
export const findVisitor: Bench = (topic) => {
  const hub = visitors.get(topic);
  return hub ? [hub] : [];
};

async function hearing<T>(hub: RfHub, topicpub: string, act: () => Promise<T>): Promise<T> {
  if (getDeviceListByTopicPub(topicpub).length > 0) return act();
  visitors.set(topicpub, { ...hub, topicpub } as DeviceRecord);
  MQTTControl.subscribe(topicpub);
  try {
    return await act();
  } finally {
    visitors.delete(topicpub);
    MQTTControl.unSubscribe(topicpub);
  }
}

/** ms in which a hub has to take its team */
const PATIENCE = 8000;

const refuse = (reason: 'RFcenter.deviceIsAlready' | 'RFcenter.underDeviceLinkFailed') => {
  flashMessageShowWarning(translate(reason));
  return false;
};

const hasHub = async (team_id: Id, { id }: Pick<RfHubEntry, 'id'>) =>
  (await getDetailRfTeam(team_id)).device_team.some(({ root_id }) => root_id === id);

/** Has the server note that a hub belongs to a team. */
export const noteHub = async (team_id: Id, entry: Pick<RfHubEntry, 'id' | 'device_id'>) =>
  done(
    await once({
      name: ['radio group', team_id, entry.device_id],
      send: () =>
        RequestClient.asUser(ApiUrlTable.urlAddRfToTeamRF(), withDevice(team_id, entry.device_id)),
      look: () => hasHub(team_id, entry),
    }),
  );

/**
 * Adds one of the user's hubs to a team: first the hub takes it, then the server notes it. True when it has
 * joined; fails with `NoAnswer` when the hub stays silent.
 */
export function handleAddDeviceToTeam(team_id: Id, entry: RfHubEntry): Promise<boolean> {
  const hub: RfHub = { root_id: entry.id, root_type: entry.root_type, topicsub: entry.topicsub };
  return hearing(hub, entry.topicpub, async () => {
    if (await hasHub(team_id, entry)) return refuse('RFcenter.deviceIsAlready');

    let end = Date.now() + PATIENCE;
    const ask = (command: string) => askHub(hub, command, end - Date.now());
    const { groupId } = await ask(HsrfCmd.getInfoRfGroup(hub));
    const other = Number(groupId);
    if (other && !equalVal(other, team_id)) {
      const isMoving = await confirm({
        title: translate('RFcenter.deviceInOtherGroup'),
        message: translate('RFcenter.moveQuestion', { name: entry.name }),
        ok: translate('RFcenter.move'),
        cancel: translate('cancel'),
      });
      if (!isMoving) return false;
      end = Date.now() + PATIENCE;
      await ask(HsrfCmd.removeRfFromGroup(hub, other));
      // The hub may be all that still knew the other team.
      await RequestClient.asUser(
        ApiUrlTable.urlDeleteDeviceInTeamRF(),
        withDevice(other, entry.device_id),
      ).catch(() => {});
    }
    const { result } = await ask(HsrfCmd.addEditGroup(hub, team_id));
    if (!equalVal(result, 1)) return refuse('RFcenter.underDeviceLinkFailed');
    try {
      await noteHub(team_id, entry);
    } catch (error) {
      letGo(team_id, [hub]);
      throw error;
    }
    return true;
  });
}

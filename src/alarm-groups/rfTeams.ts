import { confirm } from '../app/alert';
import { flashMessageShowSuccess, flashMessageShowWarning } from '../app/flash';
import { equalVal, isTextEmpty } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import type { Bench } from '../device/bench';
import { HsrfCmd } from '../device/frames/HsrfCmd';
import { getDeviceListByTopicPub } from '../device/lookup';
import { MQTTControl } from '../device/mqtt/send';
import { post } from '../house/requests';
import { askHub, tellHub } from '../sensors/rf/hubs';
import type { RfHub } from '../sensors/rf/requests';
import type { Recipient } from '../sharing/recipients';
import type { TeamInvitation } from './invitations';

/** Radio hubs of several households that warn each other. */
export interface RfTeam {
  id: Id;
  name: string;
  list_user?: unknown[];
}

export interface RfTeamDevice extends RfHub {
  device_id: Id;
  /** of the person who has brought the hub */
  user_phone?: string;
}

export interface RfTeamDetail {
  id: Id;
  name: string;
  device_team: RfTeamDevice[];
}

export interface RfTeamMember {
  user_id: Id;
  user_name: string;
  user_phone?: string;
  user_email?: string;
  avatar?: string;
  role_team: Numeric;
}

/** One of the user's hubs, whatever house it is in. */
export interface RfHubEntry {
  /** its root id */
  id: string;
  device_id: Id;
  name: string;
  home_name: string;
  room_name: string;
  root_type: string;
  topicsub: string;
  topicpub: string;
}

const ADMIN = 1;
export const isAdmin = ({ role_team }: RfTeamMember) => equalVal(role_team, ADMIN);

const token = () => currentUser()?.token_id ?? '';
/** Lists that have nothing in them come as nothing, or as the text "null". */
const listIn = <T>(data: unknown): T[] => (Array.isArray(data) ? data : []);

export const getListRfTeam = async () =>
  listIn<RfTeam>((await RequestClient.get(ApiUrlTable.urlGetListTeamRF(token()))).data);
export const getInviteToTeam = async () =>
  listIn<TeamInvitation>((await RequestClient.get(ApiUrlTable.urlGetInviteToTeamRF(token()))).data);
export const getListUserOfTeam = async (team_id: Id) =>
  listIn<RfTeamMember>(
    (await RequestClient.get(ApiUrlTable.urlGetListUserOfTeamRF(token(), team_id))).data,
  );
export const getListHsrfDevice = async () =>
  listIn<RfHubEntry>((await RequestClient.get(ApiUrlTable.urlGetListHsrfDevice(token()))).data);

export async function getDetailRfTeam(team_id: Id): Promise<RfTeamDetail> {
  const { data } = await RequestClient.get<RfTeamDetail | null>(
    ApiUrlTable.urlGetDetailTeamRF(token(), team_id),
  );
  if (!data) throw translate('group.gone');
  return { ...data, device_team: listIn(data.device_team) };
}

export const createRfTeam = (name: string) => post(ApiUrlTable.urlCreateRfCenterTeam(), { name });
export const renameTeamGroupRF = (team_id: Id, name: string) =>
  post(ApiUrlTable.urlRenameRfGroup(), { team_id, name });
export const sendInviteJoinGroup = (team_id: Id, { field }: Recipient) =>
  post(ApiUrlTable.urlInviteToRfCenterTeam(), { team_id, ...field });

/** Alarms of radio hubs come as notices. */
const BY_PHONE = '2';
export const acceptJoinTeamRF = (team_id: Id) =>
  post(ApiUrlTable.urlAcceptJoinTeamRF(), { team_id, notify_type: BY_PHONE });
export const denyJoinTeamRF = (team_id: Id) => post(ApiUrlTable.urlDenyJoinTeamRF(), { team_id });

const withDevice = (team_id: Id, device_id: Id) => ({
  team_id,
  arr_device: JSON.stringify([device_id]),
});

// Hubs keep the number of their team themselves. The server goes first: a hub that is out of reach then only
// remembers a team that it no longer belongs to, which its owner can settle when he adds it to another one.

const letGo = (team_id: Id, hubs: readonly RfHub[]) => {
  for (const hub of hubs) tellHub(hub, HsrfCmd.removeRfFromGroup(hub, team_id));
};

export async function deleteDeviceInTeamRF(team_id: Id, device: RfTeamDevice) {
  await post(ApiUrlTable.urlDeleteDeviceInTeamRF(), withDevice(team_id, device.device_id));
  letGo(team_id, [device]);
}

export async function deleteTeamRF({ id, device_team }: RfTeamDetail) {
  await post(ApiUrlTable.urlDeleteTeamRF(), { team_id: id });
  letGo(id, device_team);
}

/** Takes a person out of a team, with the hubs that he has brought. */
export async function removeMemberInTeamRF(team_id: Id, user_id: Id, hubs: readonly RfHub[]) {
  await post(ApiUrlTable.urlRemoveMemberTeamRF(), { team_id, user_id });
  letGo(team_id, hubs);
}

/** Who has signed up with his e-mail address has no phone number, and shares this with others. */
export const hubsOfMember = ({ device_team }: RfTeamDetail, { user_phone }: RfTeamMember) =>
  isTextEmpty(user_phone) ? [] : device_team.filter((hub) => hub.user_phone === user_phone);

export const isAmong =
  (own: readonly RfHubEntry[]) =>
  ({ root_id }: RfTeamDevice) =>
    own.some(({ id }) => id === root_id);

/** The hub that is on its way into a team, while it stands in another house than the one on screen. */
let visitor: DeviceRecord | undefined;
export const findVisitor: Bench = (topic) => (visitor?.topicpub === topic ? [visitor] : []);

async function hearing<T>(hub: RfHub, topicpub: string, act: () => Promise<T>): Promise<T> {
  if (getDeviceListByTopicPub(topicpub).length > 0) return act();
  visitor = { ...hub, topicpub } as DeviceRecord;
  MQTTControl.subscribe(topicpub);
  try {
    return await act();
  } finally {
    visitor = undefined;
    MQTTControl.unSubscribe(topicpub);
  }
}

/** ms in which a hub has to take its team */
const PATIENCE = 8000;

const refuse = (reason: 'RFcenter.deviceIsAlready' | 'RFcenter.underDeviceLinkFailed') => {
  flashMessageShowWarning(translate(reason));
  return false;
};

/**
 * Adds one of the user's hubs to a team: first the hub takes it, then the server notes it. True when it has
 * joined; fails with `NoAnswer` when the hub stays silent.
 */
export function handleAddDeviceToTeam(team_id: Id, entry: RfHubEntry): Promise<boolean> {
  const hub: RfHub = { root_id: entry.id, root_type: entry.root_type, topicsub: entry.topicsub };
  return hearing(hub, entry.topicpub, async () => {
    const { device_team } = await getDetailRfTeam(team_id);
    if (device_team.some(({ root_id }) => root_id === hub.root_id))
      return refuse('RFcenter.deviceIsAlready');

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
      await post(ApiUrlTable.urlDeleteDeviceInTeamRF(), withDevice(other, entry.device_id)).catch(
        () => {},
      );
    }
    const { result } = await ask(HsrfCmd.addEditGroup(hub, team_id));
    if (!equalVal(result, 1)) return refuse('RFcenter.underDeviceLinkFailed');
    try {
      await post(ApiUrlTable.urlAddRfToTeamRF(), withDevice(team_id, entry.device_id));
    } catch (error) {
      letGo(team_id, [hub]);
      throw error;
    }
    flashMessageShowSuccess(translate('success'));
    return true;
  });
}

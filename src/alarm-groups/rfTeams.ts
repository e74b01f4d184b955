import { equalVal, isTextEmpty } from '../app/helpers/values';
import type { Id, Numeric } from '../app/records';
import { done, isNewIn, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { translate } from '../app/texts/translate';
import { HsrfCmd } from '../device/frames/HsrfCmd';
import { tellHub } from '../device/radio/hubs';
import type { RfHub } from '../device/radio/requests';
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

/** Lists that have nothing in them come as nothing, or as the text "null". */
const listIn = <T>(data: unknown): T[] => (Array.isArray(data) ? data : []);

export const getListRfTeam = async () =>
  listIn<RfTeam>((await RequestClient.get(ApiUrlTable.urlGetListTeamRF(myToken()))).data);
export const getInviteToTeam = async () =>
  listIn<TeamInvitation>(
    (await RequestClient.get(ApiUrlTable.urlGetInviteToTeamRF(myToken()))).data,
  );
export const getListUserOfTeam = async (team_id: Id) =>
  listIn<RfTeamMember>(
    (await RequestClient.get(ApiUrlTable.urlGetListUserOfTeamRF(myToken(), team_id))).data,
  );
export const getListHsrfDevice = async () =>
  listIn<RfHubEntry>((await RequestClient.get(ApiUrlTable.urlGetListHsrfDevice(myToken()))).data);

export async function getDetailRfTeam(team_id: Id): Promise<RfTeamDetail> {
  const { data } = await RequestClient.get<RfTeamDetail | null>(
    ApiUrlTable.urlGetDetailTeamRF(myToken(), team_id),
  );
  if (!data) throw translate('group.gone');
  return { ...data, device_team: listIn(data.device_team) };
}

/** `known`: the user's groups before */
export const createRfTeam = async (name: string, known: readonly RfTeam[] | undefined) =>
  done(
    await once({
      name: ['radio group', name],
      send: () => RequestClient.asUser(ApiUrlTable.urlCreateRfCenterTeam(), { name }),
      look: isNewIn(known, getListRfTeam, (team) => team.name === name),
    }),
  );
export const renameTeamGroupRF = (team_id: Id, name: string) =>
  RequestClient.asUser(ApiUrlTable.urlRenameRfGroup(), { team_id, name });
export const sendInviteJoinGroup = (team_id: Id, { field }: Recipient) =>
  RequestClient.asUser(ApiUrlTable.urlInviteToRfCenterTeam(), { team_id, ...field });

/** Alarms of radio hubs come as notices. */
const BY_PHONE = '2';
export const acceptJoinTeamRF = async (team_id: Id) =>
  done(
    await once({
      name: ['join radio group', team_id],
      send: () =>
        RequestClient.asUser(ApiUrlTable.urlAcceptJoinTeamRF(), { team_id, notify_type: BY_PHONE }),
      look: async () => (await getListRfTeam()).some(({ id }) => equalVal(id, team_id)),
    }),
  );
export const denyJoinTeamRF = async (team_id: Id) =>
  done(
    await once({
      name: ['refuse radio group', team_id],
      send: () => RequestClient.asUser(ApiUrlTable.urlDenyJoinTeamRF(), { team_id }),
      look: async () => !(await getInviteToTeam()).some(({ id }) => equalVal(id, team_id)),
    }),
  );

/** The server takes a list, though it is always one. */
export const withDevice = (team_id: Id, device_id: Id) => ({
  team_id,
  arr_device: JSON.stringify([device_id]),
});

// Hubs keep the number of their team themselves. The server goes first: a hub that is out of reach then only
// remembers a team that it no longer belongs to, which its owner can settle when he adds it to another one.

export const letGo = (team_id: Id, hubs: readonly RfHub[]) => {
  for (const hub of hubs) tellHub(hub, HsrfCmd.removeRfFromGroup(hub, team_id));
};

export async function deleteDeviceInTeamRF(team_id: Id, device: RfTeamDevice) {
  await RequestClient.asUser(
    ApiUrlTable.urlDeleteDeviceInTeamRF(),
    withDevice(team_id, device.device_id),
  );
  letGo(team_id, [device]);
}

export async function deleteTeamRF({ id, device_team }: RfTeamDetail) {
  await RequestClient.asUser(ApiUrlTable.urlDeleteTeamRF(), { team_id: id });
  letGo(id, device_team);
}

/** Takes a person out of a team, with the hubs that he has brought. */
export async function removeMemberInTeamRF(team_id: Id, user_id: Id, hubs: readonly RfHub[]) {
  await RequestClient.asUser(ApiUrlTable.urlRemoveMemberTeamRF(), { team_id, user_id });
  letGo(team_id, hubs);
}

/** Who has signed up with his e-mail address has no phone number, and shares this with others. */
export const hubsOfMember = ({ device_team }: RfTeamDetail, { user_phone }: RfTeamMember) =>
  isTextEmpty(user_phone) ? [] : device_team.filter((hub) => hub.user_phone === user_phone);

export const isAmong =
  (own: readonly RfHubEntry[]) =>
  ({ root_id }: RfTeamDevice) =>
    own.some(({ id }) => id === root_id);

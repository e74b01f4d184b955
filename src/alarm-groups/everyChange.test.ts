import { alarmTeams, type Member, radioTeams } from '../../simulator/server/alarmGroups';
import { dataOf, listOf, testChanges } from '../testChanges';
import { accountOf, deviceOf, rowOf, server } from '../testServer';
import {
  acceptJoinTeamRF,
  createRfTeam,
  deleteDeviceInTeamRF,
  deleteTeamRF,
  denyJoinTeamRF,
  membersQuery,
  radioGroupQuery,
  radioGroupsQuery,
  registerHubInTeam,
  removeMemberInTeamRF,
  renameTeamGroupRF,
} from './rfTeams';
import {
  acceptInviteGroupThief,
  alarmGroupsQuery,
  deleteLeaveGroupThief,
  onCreateGroup,
  setDevices,
  setNotifyType,
  type ThiefTeam,
} from './thiefTeams';

const OWN = 1;
const JOINED = 2;
const OFFERED = 3;

/** Lan owns a group, has joined one, and is invited to another. */
function addGroups(teams: typeof alarmTeams, alarm: string, ownsGroup = true) {
  const { world } = server;
  const [lan, minh] = [accountOf('Lan Tran'), accountOf('Minh Pham')];
  const member = (account: typeof lan, more: Partial<Member> = {}) => ({
    account,
    notify: '2',
    rows: [],
    ...more,
  });
  const own = [member(lan, { rows: [rowOf(alarm)] }), member(minh)];
  if (ownsGroup) teams(world).push({ id: OWN, name: 'Ours', owner: lan, members: own });
  const joined = [member(minh), member(lan)];
  const offered = [member(minh), member(lan, { isInvited: true })];
  teams(world).push(
    { id: JOINED, name: 'Street', owner: minh, members: joined },
    { id: OFFERED, name: 'Lake', owner: minh, members: offered },
  );
}

const textOf = ({ name, notify_type, device_team }: ThiefTeam) =>
  `${name} ${notify_type} ${device_team.map(({ device_name }) => device_name)}`;
const alarmGroups = dataOf(
  () => alarmGroupsQuery,
  ({ teams }) => teams.map(textOf),
);
const alarmInvitations = dataOf(
  () => alarmGroupsQuery,
  ({ invitations }) => invitations.map(({ name }) => name),
);
const groupAt = (id: number) =>
  alarmGroups.current()?.teams.find((team) => Number(team.id) === id) as ThiefTeam;
const radioGroups = dataOf(
  () => radioGroupsQuery,
  ({ teams }) => teams.map(({ name }) => name),
);
const radioInvitations = dataOf(
  () => radioGroupsQuery,
  ({ invitations }) => invitations.map(({ name }) => name),
);
const hubsOf = (id: number) =>
  dataOf(
    () => radioGroupQuery(id),
    ({ team }) => team.device_team.map(({ root_id }) => root_id),
  );
const members = listOf(
  () => membersQuery(OWN),
  ({ user_name }) => user_name,
);

const alarm = () => deviceOf('House alarm');
const hub = () => {
  const { id: device_id, root_id, name, root_type, topicsub } = deviceOf('Radio hub');
  const place = { home_name: '', room_name: '' };
  return { id: root_id, root_id, device_id, name, root_type, topicsub, topicpub: '', ...place };
};

describe('without an own group', () =>
  testChanges({ 'Thief/createTeam': [alarmGroups, onCreateGroup] }, () =>
    addGroups(alarmTeams, 'House alarm', false),
  ));

describe('with an own group', () =>
  testChanges(
    {
      'Thief/joinTeam': [alarmGroups, () => acceptInviteGroupThief(OFFERED, [alarm()], '2')],
      'Thief/joinTeam: the invitation': [
        alarmInvitations,
        () => acceptInviteGroupThief(OFFERED, [], '2'),
      ],
      'Thief/deleteOrLeaveTeam': [alarmGroups, () => deleteLeaveGroupThief(JOINED)],
      'Thief/deleteOrLeaveTeam: decline': [alarmInvitations, () => deleteLeaveGroupThief(OFFERED)],
      'Thief/updateTeam': [alarmGroups, () => setDevices(groupAt(OWN), [], [alarm()])],
      'Thief/updateTeamFull: add an alarm': [
        alarmGroups,
        () => setDevices(groupAt(JOINED), [alarm()], []),
      ],
      'Thief/updateTeamFull': [alarmGroups, () => setNotifyType(groupAt(JOINED), '3')],
      'RfCenter/createTeam': [radioGroups, () => createRfTeam('Neighbours')],
      'RfCenter/renameTeam': [radioGroups, () => renameTeamGroupRF(OWN, 'Neighbours')],
      'RfCenter/deleteTeam': [
        radioGroups,
        () => deleteTeamRF({ id: OWN, name: 'Ours', device_team: [] }),
      ],
      'RfCenter/acceptJoinTeam': [radioGroups, () => acceptJoinTeamRF(OFFERED)],
      'RfCenter/denyJoinTeam': [radioInvitations, () => denyJoinTeamRF(OFFERED)],
      'RfCenter/addDeviceToTeam': [hubsOf(JOINED), () => registerHubInTeam(JOINED, hub())],
      'RfCenter/deleteDeviceInTeam': [hubsOf(OWN), () => deleteDeviceInTeamRF(OWN, hub())],
      'RfCenter/removeMember': [
        members,
        () => removeMemberInTeamRF(OWN, accountOf('Minh Pham').id, []),
      ],
      'RfCenter/removeMember: leave': [
        radioGroups,
        () => removeMemberInTeamRF(JOINED, accountOf('Lan Tran').id, []),
      ],
    },
    () => {
      addGroups(alarmTeams, 'House alarm');
      addGroups(radioTeams, 'Radio hub');
    },
  ));

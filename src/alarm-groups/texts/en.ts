export const en = {
  // people who hear of each other's alarms
  inviteJoinGroup: 'Invitation to a group',
  acceptInvited: 'Accept the invitation',
  denyInvited: 'Refuse the invitation',
  'group.refuse': 'Refuse the invitation to “%{name}”?',
  'group.invite': 'Invite somebody',
  'group.inviteHint': 'Whoever accepts hears of the alarms in the group.',
  'group.invited': 'The invitation is on its way.',
  'group.leave': 'Leave the group',
  'group.leaveQuestion':
    'You no longer hear of the alarms in this group, and your devices leave it with you.',
  'group.delete': 'Delete the group',
  'group.deleteQuestion': 'Nobody in this group hears of the alarms of the others any more.',
  'group.gone': 'This group no longer exists.',
  'group.remove': 'Take “%{name}” out of the group',
  'group.takeOut': 'Take out',
  listEmpty: 'None yet',

  // anti-theft groups
  'thiefGroup.none': 'In an anti-theft group, neighbours and relatives hear of your alarm at once.',
  'thiefGroup.create': 'Create my group',
  'thiefGroup.own': 'My group',
  'thiefGroup.devices': 'Alarms in this group',
  'thiefGroup.bring': 'Alarms that you bring',
  addNewDeviceToUserGroup: 'Choose your alarms',
  'thiefGroup.noDevice': 'You have no anti-theft alarm in this house.',
  'thiefGroup.removeQuestion': 'The others no longer hear of this alarm.',
  notifyType: 'When an alarm goes off in the group',
  sirenHowl: 'My sirens sound',
  flashingLights: 'lights flash',
  onlyReceivedNotify: 'Only a notification on my phone',

  // groups of radio hubs
  RFGroupList: 'RF hub groups',
  notInGroup: 'You are in no group yet. In a group, the RF hubs of several houses warn each other.',
  'RFcenter.createGroupFamily': 'New group',
  groupName: 'Name of the group',
  renameGroup: 'Rename the group',
  'RFcenter.member': 'Members',
  'RFcenter.admin': 'Admin',
  'RFcenter.hubsInGroup': 'RF hubs in this group',
  'RFcenter.hubOf': 'RF hub of %{user}',
  'RFcenter.hubsToAdd': 'Add your RF hubs',
  'RFcenter.addHub': 'Add “%{name}”',
  'RFcenter.removeHubQuestion': 'It no longer warns the others, nor hears of their alarms.',
  'RFcenter.deviceIsAlready': 'This RF hub is in the group already.',
  'RFcenter.deviceInOtherGroup': 'This RF hub is in another group',
  'RFcenter.moveQuestion': 'Take “%{name}” out there, and add it to this group?',
  'RFcenter.move': 'Add it here',
  'RFcenter.underDeviceLinkFailed': 'The RF hub did not join the group. Please try again.',
  'RFcenter.removeMember': 'Remove %{user}',
  'RFcenter.removeMemberAskText': 'The RF hubs of this person leave the group too.',
  'group.join': 'Join the group',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  'gate.txtRunningCmd': 'Press “%{name}”',
  'door.errorTimeout': 'It took too long. Please try again.',
  'door.errorMaximum': 'There is no room for another remote. Remove one first.',
  'door.errorNotFound': 'Nothing was found.',
  'door.errorFormatData': 'The door did not understand the command.',
  'door.errorNoPermission': 'The door refuses this.',
  'door.errorExisted': 'This remote has been added before.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

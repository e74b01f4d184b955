export const en = {
  fromSystem: 'News',
  fromDevice: 'Activity',
  filter: 'Show only',
  notifyShare: 'Shared',
  notifyDelete: 'Deleted',
  notifyConfig: 'Set up again',
  notifyOther: 'Everything else',
  noTitle: 'No title',
  readNow: 'Read now',
  'notice.unread': 'unread',
  'notice.deviceNotHere': 'This device is not in the house that is shown.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  // the day's suggestion: "Turn on Yard lamp at 7:05"
  suggestDevice: 'A timer for every day?',
  suggestOn: 'Turn on %{name} at %{time}',
  suggestOff: 'Turn off %{name} at %{time}',
  suggestOpen: 'Open %{name} at %{time}',
  suggestClose: 'Close %{name} at %{time}',
  deviceAt: '%{name} at %{time}',

  // what a device can do
  advancedFeaturesText: 'More features',

  // a new device at the top of the home screen
  'ElMeter.titleModal': 'Electricity at a glance',
  'ElMeter.messageModal':
    'Show at the top of Home how much electricity this device has measured this month?',
  titleModal: 'The door at a glance',
  messageModal: 'Show at the top of Home whether it is open, and open it from there?',
  'header.show': 'Show it',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

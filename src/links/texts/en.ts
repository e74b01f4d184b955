export const en = {
  'links.done': 'The link is made.',
  'links.deleteOf': 'Delete “%{name}”',
  'links.refused': '“%{name}” does not take the link.',
  'links.offline': '“%{name}” is offline. Nothing has been changed.',
  'links.askUnlink': 'Shall “%{name}” no longer drive “%{device}”?',
  confirmDelete: 'Delete the link?',
  deviceNotExistInHouse: 'Not in this house',
  listDevice: 'Devices',
  deviceLink: 'Link',
  'WCRoom.deleteLink': 'Delete the link',
  noCompatibleSwitches: 'No switch of this house can do this.',

  // scene buttons
  'zel.contextButton': 'Scene button',
  'zel.contextButtonLink': 'Scene buttons',
  'zel.sun': 'Sun',
  'zel.moon': 'Moon',
  'zel.star': 'Star',
  'zel.square': 'Square',
  'zel.triangle': 'Triangle',
  'zel.hexagon': 'Hexagon',
  'zel.press1Time': 'Pressed once',
  'zel.press2Times': 'Pressed twice',
  'zel.longPress': 'Held down',
  'zel.toggle': 'Switch over',
  'zel.notAction': 'Does nothing yet',
  'zel.selectDevice': 'Devices',
  'zel.actionNull': 'Choose what this press switches',
  'zel.collectionSelected': 'Scenes',
  'zel.linkIntermediateSwitch': 'Switch that listens to the button',
  'zel.listDeviceLinked': 'Listens to the button',
  'zel.confirmDeleteLink': 'The switch will no longer pass on what this button says.',
  'zel.descriptionGetInfoZel':
    'Press a key of the button to wake it, and stay near it with the phone.',
  'links.address': 'Address',
  'links.addDevice': 'Add a device',
  'links.addScene': 'Add a scene',
  'links.noScenes': 'Choose scenes that this press runs',
  'links.noButtons': 'No scene button drives this channel.',

  // sensors
  'links.sensors': 'Sensors',
  'links.smokeSensor': 'Smoke sensor',
  'links.doorSensor': 'Door sensor',
  'links.noSensors': 'No sensor drives this channel.',
  'links.noSwitches': 'This sensor switches nothing yet.',
  'links.addSwitch': 'Add a switch',
  'ElMeter.linkedSwitch': 'Switched by this sensor',
  'links.rules': 'How it follows them',
  'links.active': 'Follow the sensors',
  'links.delay': 'Stays on after a motion',
  'links.seconds': '%{num} seconds',
  'links.hours': 'Only at certain hours',
  'links.wholeDay': 'All day and night',
  'links.otherHours': 'Choose other hours',
  linkSensorDelayText: 'Please choose between 5 and 600 seconds.',
  errorTimeLink: 'The hours must begin and end at different times.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

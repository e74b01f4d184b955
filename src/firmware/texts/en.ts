export const en = {
  // what a device runs
  hardwareVersion: 'Firmware',
  hardwareBluetoothVersion: 'Bluetooth firmware',
  'gate.moduleVersionText': 'Firmware of the module',
  'gate.circuitVersionText': 'Firmware of the circuit',
  'updateFw.linked': 'Firmware of linked switches',
  'updateFw.latest': 'This is the latest version.',
  'updateFw.offer': 'Tap to update to %{build}.',
  'updateFw.again': 'Tap to try again.',
  firmwareGood: 'This device already has the latest firmware.',
  pleaseConnectWifi: 'Please connect the device to a Wi-Fi first.',

  // before an update
  'updateFw.ask': 'Update “%{name}”?',
  'updateFw.askText':
    'It gets version %{build} and cannot be used meanwhile. This takes about %{minutes} min. Keep its power on.',
  'updateFw.askDoor':
    'The door cannot be moved meanwhile. Make sure that nobody is shut in or out. This takes about %{minutes} min.',
  'updateFw.askStop': 'Stop the update of “%{name}”?',
  'updateFw.stop': 'Stop',
  'updateFw.errorUrl': 'There is no firmware for this device.',
  'updateFw.notSent':
    'The device could not be reached. Please check your connection and try again.',
  'updateFw.otherRuns': 'Another device is being updated. Please wait until it is done.',

  // while it runs
  doingUpdateDevice: 'Updating the device',
  pleaseKeepConnectDevice: 'Keep its power on. You can go on using the app.',
  'updateFw.hide': 'Hide',
  'updateFw.downloading': 'Downloading: %{percent}%',
  'updateFw.updating': 'Updating: %{percent}%',
  'updateFw.load': 'Loading the firmware',
  'updateFw.search': 'Looking for the device',
  'updateFw.connect': 'Connecting to the device',
  'updateFw.send': 'Sending the firmware: %{percent}%',
  'updateFw.install': 'The device installs its firmware',
  'updateFw.passesOn': 'The switch passes the firmware on.',

  // how it ended
  'updateFw.done': '“%{name}” now runs version %{build}.',
  'updateFw.installsAlone':
    '%{name}: all was sent. It installs the firmware by itself and works again in a minute.',
  'updateFw.notAllowed': 'The update has failed: only an admin of the device can do it.',
  'updateFw.refused': 'The device has refused the update.',
  'updateFw.stillOld': 'The update has failed. The device still runs its old firmware.',
  'updateFw.silent': 'The device has not reported its new firmware. Please check its power.',
  'updateFw.notLoaded': 'The firmware could not be loaded. Please check your internet connection.',
  'updateFw.notFound': 'The device was not found. Hold the phone close to it.',
  'updateFw.lost': 'The connection to the device was lost.',

  // the list of all updates
  upgradeDeviceText: 'Updates',
  'updateFw.noDeviceNeedUpdate': 'All your devices have the latest firmware.',
  'updateFw.fromTo': 'Version %{from} → %{to}',
  'updateFw.isRequired': 'Needed to go on working',
  deviceUpdatedAfterWakeup: 'It is updated when it wakes up next time.',

  // updates for which the phone stands beside the device
  'updateFw.nearTitle': 'Update over Bluetooth',
  'updateFw.nearText':
    'Hold the phone close to “%{name}” until the firmware is sent. A device on a battery may have to be woken with its button.',
  'updateFw.installed': 'Installed version',
  'updateFw.newest': 'New version',
  updateForStairSensor: 'Update a stair sensor',
  updateStairSensorStep1: 'Take the sensor off the wall and open its back.',
  updateStairSensorStep2: 'Hold its button for 5 seconds, until its light blinks fast.',
  'updateFw.stairSensor': 'Stair sensor',

  // staff choose any version
  'updateFw.choose': 'Firmware: %{type}',
  'updateFw.noneOfType': 'There is no firmware of this type.',
  'updateFw.released': 'Released',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

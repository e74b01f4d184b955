export const en = {
  configDevice: 'Add a device',
  addManually: 'Choose what you want to add',
  otherOptions: 'Other ways to add it',

  // the ways in which devices are added
  configDeviceSmart: 'Over Wi-Fi',
  'config.apConfig': 'Over its own access point',
  'config.bluetooth': 'Over Bluetooth',
  'config.customLink': 'By the address of its stream',
  simConfig: 'By the number of its SIM card',
  'camera.qrConfig': 'With a QR code',
  lanConfig: 'In the local network',
  'camera.notSupportX86': 'Cameras cannot be added on this phone.',

  // the steps
  'config.step': 'Step %{step} of %{count}',
  'config.configure': 'Set up',
  'config.saveDevice': 'Save the device',
  configSearching: 'Looking for the device...',
  'config.onFoundDevice': 'A device was found.',
  configConfiguring: 'The device takes its settings...',
  configSavingToServer: 'Saving the device in your house...',
  configComplete: 'The device is saved.',
  configRestoreDevice: 'The device is known here and gets its place back.',
  configAPTitleStep1: 'Get the device ready',

  // what can go wrong
  configAPDescriptionStep1Loop:
    'Connect the device to power and hold its button until the light blinks quickly.',
  configDeviceNotSupport: 'This device cannot be added with this app.',
  configNotFound:
    'No device was found. Make sure that its light blinks quickly and that the password is right, and try again.',
  configFoundDeviceAtIp: 'A device has joined the Wi-Fi: %{ip}',
  configFail: 'The device did not take its settings. Please try again.',
  'config.errorUdpTimeOut':
    'The device has joined the Wi-Fi, but does not answer. Please hold its button until the light blinks quickly, and try again.',
  configSaveFail: 'The device could not be saved: %{error}',
  'config.refused':
    'Your house did not take the device. If somebody has used it before, it has to be deleted from his app first.',
  connectNetworkSave:
    'The device is ready, but the server cannot be reached to save it. This happens by itself as soon as there is a connection, also when you leave this page.',
  'config.timeout':
    'The device does not answer. Make sure that it has power and is near, and try again.',
  'config.errorTitle': 'The device was not added',
  'config.configTitleError': 'Error',
  'config.errorDetail': 'Before that',

  // the network of the new device
  wifiName: 'Name of the Wi-Fi',
  wifiPass: 'Password of the Wi-Fi',
  configAPSelectWifi: 'Which Wi-Fi is the device to use?',
  'config.otherWifi': 'Choose another Wi-Fi',
  wifi5GhzError: 'Devices cannot use a 5 GHz network. Please choose one with 2.4 GHz.',
  'config.warring': 'Please check the password',
  'config.wifiPassHasSpaceAtEnd': 'The password ends with a space. Is that right?',
  'config.wifiPassHasUpperCase': 'The password begins with a capital letter. Is that right?',
  configTurnGPS: 'Please turn on the location',
  configAllowPermissionGPS: 'Please allow the app to use the location',
  configGPSNoteIos: 'Your iPhone tells the app the name of your Wi-Fi only with the location.',
  configGPSNoteAndroid: 'Your phone tells the app the name of your Wi-Fi only with the location.',
  configTurnWifi: 'Please connect your phone to the Wi-Fi',
  configTurnWifiNote: 'The phone has to be in the same network as the new device.',
  confirmPermission:
    'To find devices in your house, the app has to reach the local network. Please allow it in the settings.',

  // devices nearby, over Bluetooth
  deviceAvailableAroundText: 'New devices nearby',
  'nearby.searching': 'Looking for new devices...',
  'nearby.none':
    'No new device was found nearby. Hold its button until its light blinks, and search again.',
  'nearby.again': 'Search again',
  'config.notJoined':
    'The device could not join the Wi-Fi. Please check its name and its password.',
  'config.deviceSees': 'Networks that the device sees',
  'config.deviceSeesNone': 'The device has named no network yet. You can type its name yourself.',
  OfflineMode: 'Use it without Wi-Fi',

  // on the access point of a device
  configAPDescriptionStep1:
    'Connect the device to power and hold its button until the light blinks slowly.',
  configAPDescriptionStep1LampHolder:
    'Switch the lamp holder off and on five times, until its lamp blinks slowly.',
  configAPTitleConnectWifi: 'Connect the phone to the device',
  configAPDescriptionConnectWifi:
    'The device opens a Wi-Fi of its own. Choose it in the settings of the phone, and come back here.',
  'config.chooseAccessPoint':
    'Which device do you want to add? The phone leaves your Wi-Fi for a moment.',
  'config.cannotJoin':
    'The phone could not connect to “%{name}”. Please choose it in the settings of the phone.',
  wifiNameDevice: 'Device: %{name}',
  configAPWaitInternet:
    'The device has its settings. As soon as the phone is back in your Wi-Fi, it is saved.',
  'config.noReceipt':
    'The device has not confirmed its settings. If its light no longer blinks, it has taken them: save it. Otherwise try again.',

  // a new lock
  'config.lockCodes': 'The lock makes its codes',
  'config.lockCodesHint':
    'With each of them you can let somebody in once. Please stay near the lock.',
  'config.lockSilent':
    'The lock does not answer. Wake it with a touch and try again; you can also get the codes later.',

  // devices with a SIM card
  'sim.intro':
    'Put the SIM card into the device and connect it to power. Its light shows when it has found the mobile network.',
  enterCCIDSim: 'Number on the SIM card (ICCID)',
  'sim.enterNumber': 'Please enter the number that is printed on the SIM card.',
  'sim.silent':
    'The device does not answer. Check the number of the SIM card, and that the device has power and reception.',
  'qrSim.scanQR': 'Hold the code on the device in front of the camera.',
  'qrSim.notSp':
    'This device cannot be added with its code. Please use the number of its SIM card.',

  testSim: 'SIM test',
  'hsv2.settingInfoWifi': 'Wi-Fi of the gateway',
  'hsv2.forget': 'Forget the Wi-Fi',
  'hsv2.askForget': 'The gateway leaves this Wi-Fi and uses its cable alone. Do you want that?',
  // another Wi-Fi for devices of the house
  'changeWifi.hint':
    'Which devices are to use another Wi-Fi? It has to be near them, and they have to be online now.',
  'changeWifi.waiting': 'Waiting for an answer from the other Wi-Fi. This takes about a minute.',
  'changeWifi.there': 'Now in “%{name}”',
  'changeWifi.unheard':
    'Nothing heard from “%{name}” yet: %{names}. Please check the password, and whether the Wi-Fi reaches them.',
  'changeWifi.missed': 'These devices could not be reached and keep their Wi-Fi: %{names}',

  // gateways
  'gateway.addNew': 'Add a gateway',
  'gateway.intro':
    'Connect the gateway to power and to your router. Hold its button until the light blinks.',
  configSmartDescriptionLanStep1: 'Your phone and the gateway have to be in the same network.',
  'gateway.restore': 'Replace old one',
  'gateway.without': 'Devices without a gateway',
  'gateway.noDeviceToRestore': 'There is no old gateway in this house.',
  'gateway.oldStays':
    'Its devices move to the new gateway. The old one stays among your devices until you delete it there.',
  'gateway.found': 'A gateway was found',
  'gateway.isItYours':
    'A gateway at %{address} wants to be set up. Is it yours? Its light should be blinking.',
  'gateway.add': 'Add it',
  'gateway.searchOn': 'Search on',
  'gateway.notFound':
    'No gateway was found. Make sure that its light blinks, that it is connected to your router, and that your phone is in the same network.',
  'gateway.notTaken':
    'The gateway did not take its settings. Hold its button until the light blinks, and try again.',
  'gateway.devicesLost': 'These devices did not come along. Please add them again: %{names}',

  // devices behind a gateway
  'gateway.titlePendingConfig': 'New devices were found',
  'gateway.pendingConfig': 'Waiting to be set up: %{count}',
  selectHS: 'Choose a gateway',
  'gateway.chooseWay': 'Choose how it is to work',
  'gateway.awaitsDevice': 'Hold the button of the new device until its light blinks.',
  'gateway.noDeviceAsks':
    'No new device was found. Hold its button until the light blinks, keep it near the gateway, and try again.',
  'gateway.addNextToo': 'Another new device is waiting. Do you want to add it too?',
  'gateway.addNext': 'Add the next one',
  configSensorHS: 'With a gateway',
  configSensorText: 'You see it from everywhere, and it can start automations.',
  configSensorNotHS: 'Without a gateway',
  configSensorNotHSText: 'It works with switches nearby. The app reaches it over Bluetooth.',
  'zel.configZelHSText': 'Its buttons start any scene of the house.',
  'zel.configZelNoHSDes': 'Its buttons switch devices nearby that it is linked with.',
  noHsDeviceText: 'This device needs a gateway',
  descriptionConfigHsText: 'Please add a gateway to your house first. Then you can add: %{name}.',

  // the new device gets its names
  'newDevice.nameIt': 'Give the device a name and a room, so that you find it again.',
  'newDevice.channel': 'Device %{number}',
  'newDevice.test': 'Try “%{name}”',
  'newName.led': 'LED %{number}',
  'newName.mainLed': 'Main LED',
  'newName.ledSwitch': 'LED driver switch',
  'newName.knob': 'Knob switch',
  'newName.daliMaster': 'Dali Master',
  'newName.output': 'Output %{number}',
  'newName.antiTheft': 'Anti-theft device %{number}',
  'newName.presence': 'Presence sensor %{number}',
  'newName.bathroomHeater': 'Bathroom heater %{number}',
  'newName.shock': 'Shock protection %{number}',
  'newName.input': 'Module Input %{number}',
  'newName.socket': 'Socket %{number}',
  'newName.lamp': 'Lamp %{number}',
  'newName.meterWithSwitch': 'Energy control with a switch',
  'newName.curtain': 'Curtain controller',
  'newName.breaker': 'Wendo safety breaker',
  'newName.meter': 'Energy control',
  'newName.fanAc': 'Morla AC fan %{number}',
  'newName.fanIr': 'Morla IR fan %{number}',
  'newName.fanDc': 'Morla DC fan %{number}',
  'newName.stairLed': 'Stair LED %{number}',
  'newName.bathLamp': 'Bathroom lamp',
  'newName.bathFan': 'Extractor fan',
  'newName.bathHeater': 'Water heater',
  'newName.switch': 'Switch %{number}',

  // sorts of devices
  'config.switches': 'Switches',
  rollingDoorSwitch: 'Switch for roller doors',
  jx01: 'Wi-Fi socket JX01',
  switchBrenaBasic: 'Brena Basic switch',
  switchKesti: 'Kesti switch',
  switchKestiRtc: 'Kesti switch with a clock',
  simTarsuSwitch: 'Tarsu switch with a SIM card',
  wallSwitch: 'Wall switch',
  pumpAntiShockSwitch: 'Pump switch with shock protection',
  lampSocketWifi: 'Wi-Fi lamp holder',
  'deviceTypeName.wifiSocket02': 'Wi-Fi socket 02',
  centralDevice: 'Gateways and motors',
  'config.gateMotor4G': 'Gate motor (4G)',
  'config.gateMotorWifi': 'Gate motor (Wi-Fi)',
  RfHubText: 'RF hub',
  sensorText: 'Sensors',
  ceilingPresenceSensor: 'Presence sensor for the ceiling',
  ceilingPresenceSensor2: 'Presence sensor for the ceiling 2',
  // radio devices behind a hub
  'RFcenter.heard': 'Heard by your radio hub',
  'RFcenter.findDeviceNearby': 'New radio devices',
  noChildDeviceDetected:
    'Hold the button of the device, close to the hub, until its light blinks. It then shows here.',
  strangeDevice: 'Unknown device',
  notSupportDevice: 'This device cannot be added with this app.',
  selectDeviceToConnectText: 'Which hub is to hear it?',
  'RFcenter.noDeviceRF': 'You have no radio hub yet. Add one first.',
  textConfigChildDevice1:
    'Hold the button of the device, close to the hub, until its light blinks.',
  textConfigChildDevice2: 'Put the batteries in and walk in front of the sensor, close to the hub.',
  textConfigChildDevice3:
    'Put the battery in and move the magnet away from the sensor, close to the hub.',
  'RFcenter.hears': '“%{name}” hears the device now. It keeps its name and its room.',
  'RFcenter.hubSilent': 'The hub did not take the device',
  'RFcenter.hubSilentHint': 'Make sure that “%{name}” has power and that the device is near it.',
  'localNetwork.title': 'Allow the local network',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

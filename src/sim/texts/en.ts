export const en = {
  'sim.phoneNumberSim': 'Number of the SIM card',
  devicePhoneInstall: 'Number of the SIM card',
  phoneNumber: 'Phone number',
  successPhone: 'The device knows its number now.',
  'sim.checkPhone': 'Ask for the number',
  'sim.checkMoney': 'Balance',
  'sim.checkMoneyAndPhone': 'Balance and number',
  'sim.pleaseWaitCheck': 'The device asks its mobile network. This can take a minute.',
  'sim.noAnswer': 'The mobile network has not answered.',
  'sim.phoneListControlViaSms': 'Phones that may command it by SMS',
  'sim.addPhoneControlSms': 'Allow a phone',
  'sim.noPhones': 'Nobody may command it by SMS yet.',
  'sim.phoneListLimitReached': 'The device knows 8 phones, and has no room for more.',
  failAddPhone: 'The device has not changed its list. Please try again.',
  deletePhone: 'Remove the phone',
  deletePhoneList: 'May %{phone} no longer command the device?',
  deviceControlSIM: 'Command it by SMS',
  getDeviceStatus: 'Ask how it is',
  notGetPhone: 'The number of the SIM card is not known yet. Enter it first.',
  'sim.descriptionSmsControl':
    'Your phone opens the message: send it, and the device obeys. That also works without internet.',
  'sim.noMessages': 'This phone cannot send messages.',
  sendSMS: 'Send an SMS from the device',
  numberReceive: 'To',
  'sim.message': 'Message',
  plsCheckNB: 'Please check the phone number.',
  plsCheckSMS: 'Please write a message.',
  sendSMSSuccess: 'The message has been sent.',
  inputMode: 'Input',
  modeButton: 'A button',
  statusMode: 'A state, as of a float',
  raise: 'When it begins',
  faill: 'When it ends',
  waveLevel: 'Mobile signal',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

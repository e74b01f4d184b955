export const en = {
  // the device itself
  electricMeter: 'Meter',
  deviceNotConnected: 'Not connected',
  'ATM.vol': 'Voltage',
  'ATM.current': 'Current',
  'ATM.wattage': 'Power',
  tempTextShorter: 'Temperature',
  'ATM.currleak': 'Leakage',
  'ElMeter.sumElectric': 'Counted in all',
  'ElMeter.sumElectricFirst': 'At the start',
  'ElMeter.sumElectricLast': 'At the end',
  'ATM.mgsLockDevice': 'It is locked against being switched from the app.',
  'ATM.mgsLockRepair':
    'It is locked for repairs. Make sure that nobody works on the line, then unlock it on its page.',
  'ATM.confirmTurnOffAtm': 'This cuts the power of everything behind it. Switch it off?',

  // what leaks
  currentLeakTitle: 'Leakage current',
  'energy.leakText':
    'Now %{now} find their way out of the line. From %{limit} on the device acts: a leak can give people a shock or start a fire.',
  understandText: 'I understand',
  warningEnableCurrenLeakText:
    'The protection against leakage current is off. Tap here to switch it on.',

  // what was used
  'ATM.byDate': 'Day',
  'ElMeter.monthT': 'Month',
  'ElMeter.yearT': 'Year',
  option: 'Other days',
  'energy.earlier': 'Earlier',
  'energy.later': 'Later',
  'energy.asChart': 'Show as a chart',
  'energy.asCalendar': 'Show as a calendar',
  'energy.used': '%{power} kWh in all',
  'ATM.moneyReference': 'The amount is an estimate. Your supplier’s bill counts.',
  dataEmpty: 'Nothing was counted in this time',
  'energy.chartShows': 'What the chart shows',
  dataElectricMeterText: 'Meter',
  dataSumElectricMeterText: 'Both meters together',
  'ElMeter.elMeterSunPowerChart': 'Solar power',
  'ATM.fromDate': 'From',
  'ATM.toDate': 'To',
  'energy.spanWrong': 'The first day must be before the last one.',
  'ATM.electricUsed': 'Use between two days',
  'ATM.sum': 'In all',

  // limits
  'ElMeter.settingThreshold': 'Limits and protection',
  'ATM.overA': 'Current above',
  'ATM.overV': 'Voltage above',
  'ATM.lowV': 'Voltage below',
  'ATM.overTemp': 'Temperature above',
  'ATM.overP': 'Power above',
  'ATM.underP': 'Power below',
  'ElMeter.overE': 'Leakage current above',
  atmOptionNotSetting: 'Nothing',
  atmOptionOnlyNotify: 'You are told',
  atmOptionSendNotifyAndTurnOff: 'You are told, and the power is cut',
  'ATM.outOfRange': 'Enter a whole number from %{min} to %{max}.',
  'ATM.someFiledOutOfRange': 'Some limits cannot be watched. Please check the values in red.',

  // the lock for repairs
  'ATM.lock': 'Lock for repairs',
  'ATM.lockDescription':
    'Lock the device while somebody works on the line. It cuts the power, and until you unlock it nobody can switch it on: not in the app, not by a timer and not by its button.',
  'ATM.lockUnderstand': 'I have read and understood this',
  'ATM.unLockDescription':
    'The device stays off until it is unlocked. Unlock it only when nobody works on the line any more.',
  'ATM.deviceOffline': 'The device is offline. Its lock can be changed when it is back.',
  'ATM.activateLockWarning': 'The power goes off at once. Lock the device?',
  'ATM.deactivateLockWarning':
    'After this the line can be put under power again. Does nobody work on it any more?',

  // settings
  'energy.lockOnApp': 'No switching from the app',
  'energy.lockOnAppHint': 'Its button and its timers still work',
  'ATM.settingMoney': 'Price of electricity',
  'ATM.typeCustomer': 'How it is priced',
  'ATM.selfSetup': 'At my own price',
  'ATM.living': 'By the steps for homes',
  'ATM.priceElectric': 'VND per kWh',
  'ATM.price': 'Step',
  'ATM.priceSource': 'as your supplier has them',
  'energy.priceWrong': 'Please enter a price above 0.',
  'ATM.timeViewElectric': 'Billing month',
  'ATM.timeViewElectricDescription':
    'Choose the day on which your meter is read. The month in the charts then runs from this day to the day before it in the next month.',
  'ATM.timeViewStart': 'Begins on day',
  'ATM.timeViewTitleModalSelectDay': 'The month begins on day',
  'energy.billingDay': 'From day %{day} on',
  'ATM.notifyElectricUsed': 'Tell me when much is used',
  'ATM.electricMax': 'From how many kWh on',
  'ATM.notifyByDay': 'In a day',
  'ATM.notifyByMonth': 'In a month',
  'ATM.titleBottomSheetSelectTime': 'Counted',
  'energy.limitOfDay': '%{power} kWh in a day',
  'energy.limitOfMonth': '%{power} kWh in a month',

  'energy.multiplierWrong': 'Please enter a number above 0.',

  // a switch that works with it
  'ElMeter.dualMeterBalanceMode': 'Balance of two meters',
  'energy.linkedSwitch': 'The switch that works with it',
  askDeleteLink: 'Take this switch out of the link?',

  messageNotifyEnergyMeasure:
    'The month is over. Do you know how much electricity your home has used? See where you can save.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

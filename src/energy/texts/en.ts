export const en = {
  // the device itself
  electricMeter: 'Meter',
  'energy.lastReadings': 'Not connected. These are its last readings.',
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
  'ATM.confirmTurnOffAtm': 'Everything behind it loses its power.',
  'ATM.askOff': 'Cut the power of “%{name}”?',
  'ATM.askOn': 'Switch on “%{name}”?',
  'ATM.cut': 'Cut the power',

  // what leaks
  currentLeakTitle: 'Leakage current',
  'energy.leakText':
    'Now %{now} find their way out of the line. From %{limit} on the device acts: a leak can give people a shock or start a fire.',
  understandText: 'I understand',
  warningEnableCurrenLeakText:
    'The protection against leakage current is off. Tap here to switch it on.',

  // what was used
  option: 'Other days',
  'energy.earlier': 'Earlier',
  'energy.later': 'Later',
  'energy.asChart': 'Show as a chart',
  'energy.asCalendar': 'Show as a calendar',
  'energy.used': '%{power} kWh in all',
  'ATM.moneyReference': 'The amount is an estimate. Your supplier’s bill counts.',
  dataEmpty: 'Nothing was counted in this time',
  'energy.chartShows': 'What the chart shows',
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
    'Lock the device while somebody works on the line. It cuts the power and stays off until it is unlocked here. Check all the same that the line is dead before anybody touches it.',
  'ATM.lockUnderstand': 'I have read and understood this',
  'ATM.unLockDescription':
    'The device says that it is off and locked. Unlock it only when nobody works on the line any more.',
  'ATM.deviceOffline': 'The device is offline. Its lock can be changed when it is back.',
  'ATM.activateLockWarning': 'The power goes off at once. Lock the device?',
  'ElMeter.lockDescriptionAtmWifiV3':
    'Lock the device so that nobody switches it with the app while somebody works on the line. The lock may leave the power on: switch it off first, and check that the line is dead before anybody touches it.',
  'ElMeter.activateLockWarningAtmWifiV3':
    'The lock may leave the power on. Is it off, and shall the device be locked?',
  'energy.lockedOn': 'The device is locked, but the line is under power. Nobody may touch it.',
  'energy.lockUnknown':
    'The device does not answer. Nobody can say whether the line is under power: treat it as live.',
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
  'energy.limitWrong': 'Please enter a number, or nothing to be left alone.',
  'ATM.notifyByDay': 'In a day',
  'ATM.notifyByMonth': 'In a month',
  'ATM.titleBottomSheetSelectTime': 'Counted',
  'energy.limitOfDay': '%{power} kWh in a day',
  'energy.limitOfMonth': '%{power} kWh in a month',
  'energy.multiplierWrong': 'Please enter a number above 0.',

  // a switch that works with it
  'energy.linkedSwitch': 'The switch that works with it',
  askDeleteLink: 'Take this switch out of the link?',

  // insights
  'energy.onForLong': 'On for a long time',
  'energy.onNights': 'In %{count} nights',
  'energy.duration': '%{hours} h %{minutes} min',
  'energy.products': 'From the store: devices that measure',
  'EnergyInsight.noOptimalElectricDevice':
    'No breaker or meter measures what this house uses. Choose one as soon as there is one.',
  'EnergyInsight.compareText': 'What was used up to each day of month %{cur} and of month %{prev}',
  'EnergyInsight.electricTotalMonth': 'Used in the month',
  'EnergyInsight.now': 'Until today',
  'EnergyInsight.fullMonth': 'Whole month',
  'EnergyInsight.previousMonth': 'The month before',
  'EnergyInsight.increase': '%{percent}% more',
  'EnergyInsight.degrease': '%{percent}% less',
  'EnergyInsight.suggestOptimal1':
    'Month %{prev2Month} took %{percent}% more than month %{prevMonth}. Keep an eye on what is on at night.',
  'EnergyInsight.suggestOptimal2':
    'Month %{prev2Month} took %{percent}% less than month %{prevMonth}. Go on like this!',
  'EnergyInsight.suggestOptimal3':
    'Month %{currentMonth} takes %{percent}% more than month %{prevMonth}. See below what was on for long.',
  'EnergyInsight.suggestOptimal4':
    'Month %{currentMonth} takes %{percent}% less than month %{prevMonth}. Well done!',
  'EnergyInsight.suggestOptimal5':
    'Already %{percent1}% more than in all of the month before. At this pace it will be %{percent2}%.',
  'EnergyInsight.setTimer': 'Set a timer',
  'EnergyInsight.turnAllTime': 'Longest on',
  'EnergyInsight.turnOnNight': 'On in all',
  'EnergyInsight.energyMessage1': 'It was on for hours. A timer switches it off for you.',
  'EnergyInsight.energyMessage2': 'Was anybody there all this time? If not, this was for nothing.',
  'EnergyInsight.energyMessage3': 'Switched off an hour earlier each day, it saves a day a month.',
  'EnergyInsight.energyMessage4': 'Let it go off by itself when everybody sleeps.',
  'EnergyInsight.energyMessage5': 'It was on through the night. A timer at 22:00 would help.',
  'EnergyInsight.energyMessage6': 'Have a look at it before you go to bed.',
  'EnergyInsight.energyMessage7': 'It stays on past midnight. Does it have to?',
  'EnergyInsight.energyMessage8': 'A timer remembers it when you forget.',
  'EnergyInsight.energyMessage9': 'Every hour less shows on your bill.',
  'EnergyInsight.energyMessage10': 'Switch it off when you leave the room.',
  'EnergyInsight.energyMessage11': 'Small things add up over a month.',
  'EnergyInsight.timeTurnOnSame': 'On for longer than in the month before',
  'EnergyInsight.thisMonth': 'Month %{month}',
  'EnergyInsight.increaseWarning': 'Far longer',
  'EnergyInsight.warningSwitch1': 'A little longer than before.',
  'EnergyInsight.warningSwitch2': 'This is unusual. Was it left on by mistake?',
  'EnergyInsight.warningSwitch3': 'More than twice as long as before.',
  'EnergyInsight.congratulationTitle': 'Well done!',
  'EnergyInsight.congratulationMessage':
    'In month %{currentMonth} your home uses less than before. That is good for your bill and for the air.',
  'EnergyInsight.saveEnergy': 'Saving',
  'EnergyInsight.keepingUp': 'Calm nights',
  'EnergyInsight.regular': 'Steady use',

  messageNotifyEnergyMeasure:
    'The month is over. Do you know how much electricity your home has used? See where you can save.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

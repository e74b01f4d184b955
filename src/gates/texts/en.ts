export const en = {
  // blinds and curtains
  'blind.blindOpen': 'Open',
  'blind.stop': 'Stop',
  'blind.blindClose': 'Close',
  'blind.blindOpenAll': 'Fully open',
  'blind.blindCloseAll': 'Fully closed',
  'blind.blindOpenPercent': '%{percent}% open',
  'blind.positionUnknown': 'Position unknown',
  'blind.openBy': '%{name}: open, in percent',
  'blind.closedBy': '%{name}: closed, in percent',
  'blind.settings': 'Settings',
  'blind.blindMeasureWarningText':
    'The length of this curtain has not been measured yet. Tap here to do it.',

  'blind.blindScrollUI': 'Roller blind',
  'blind.selectTypeBlind': 'Panels',
  'blind.oneWindow': 'One panel',
  'blind.twoWindow': 'Two panels',
  'blind.chooseSide': 'Opens to',
  'blind.directionRight': 'the right',
  'blind.directionLeft': 'the left',
  'blind.partner': 'Second layer at this window',
  'blind.noPartner': 'No second layer',
  deviceLinkSuccess: 'The two are now shown together.',
  'blind.speed': 'Speed',
  'blind.speedLow': 'Slow',
  'blind.speedMedium': 'Medium',
  'blind.speedHigh': 'Fast',
  'blind.reverseMotor': 'Reverse the motor',
  'blind.reverseMotorHint': 'When it closes in place of opening',
  'blind.learnRemote': 'Add a radio remote',
  'blind.mgsGetRemoteRf': 'Tap here, then press a button of the remote',
  'blind.mgsDoingRemoteRf': 'Press a button of the remote now',
  'blind.mgsGetRemoteRfSuccess': 'The remote has been added.',
  'blind.mgsGetRemoteRfFail': 'No remote was heard. Please try again.',
  'blind.reverseRemote': 'Swap the buttons of the remote',
  'blind.bell': 'Beep',
  'blind.measureAgain': 'Measure the length again',
  confirmResetCurtainLength:
    'The curtain will move from end to end to measure its length. Do you want to start?',
  processingText: 'Please wait...',

  'blind.base.step1': 'Open the curtain',
  'blind.base.step2': 'Close it to its end',
  'blind.base.step3': 'Open it again',
  'blind.base.step4': 'Stop at its end',
  'blind.base.step5': 'Done',
  'blind.base.stepDescription1': 'First the curtain has to be fully open.',
  'blind.base.stepDescription2': 'Wait until the curtain is open. Then let it close.',
  'blind.base.stepDescription3': 'Wait until the curtain is fully closed. Then let it open again.',
  'blind.base.stepDescription4': 'Tap as soon as the curtain is fully open.',
  'blind.warningStep3': 'Is the curtain fully open? It will now close to its end.',
  'blind.reloadDescription': 'Do you want to start again from the first step?',
  'doorSetting.reload': 'Start again',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

import type { TextKey } from '../../app/texts/translate';

/** Questions that the user can send with one tap. */
export const frequentQuestions = [
  'bot.ask.switchTimer',
  'bot.ask.powerCut',
  'bot.ask.pairSwitches',
  'bot.ask.switchAnywhere',
  'bot.ask.updateSwitch',
  'bot.ask.withoutWifi',
  'bot.ask.motionSensor',
  'bot.ask.switchInScene',
  'bot.ask.switchByVoice',
  'bot.ask.shareSwitch',
  'bot.ask.doorRemotely',
  'bot.ask.doorState',
  'bot.ask.doorTimer',
  'bot.ask.doorObstacle',
  'bot.ask.shareDoor',
  'bot.ask.sceneDevices',
  'bot.ask.sceneBySensor',
  'bot.ask.lightAtDoor',
  'bot.ask.sceneDelays',
  'bot.ask.sceneOffline',
] as const satisfies TextKey[];

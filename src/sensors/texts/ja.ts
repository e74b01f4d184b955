import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  'ocsSensor.open': '開いています',
  'ocsSensor.close': '閉じています',
  'mosSensor.motion': '動きあり',
  'mosSensor.noMotion': '動きなし',
  'smokeSensor.turnOffBellSuccess': 'サイレンを止めました。',
};

import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  'ocsSensor.open': 'ເປີດຢູ່',
  'ocsSensor.close': 'ປິດແລ້ວ',
  'mosSensor.motion': 'ມີການເຄື່ອນໄຫວ',
  'mosSensor.noMotion': 'ບໍ່ມີການເຄື່ອນໄຫວ',
  'smokeSensor.turnOffBellSuccess': 'ປິດສຽງເຕືອນແລ້ວ.',
};

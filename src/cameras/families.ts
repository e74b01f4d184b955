import { ACTION_ON } from '../app/constants/actions';
import {
  KEY_NAME_CAMERA_DETAIL,
  KEY_NAME_CAMERA_SCREEN,
  KEY_NAME_VIZO_CAMERA,
} from '../app/constants/routes';
import { type DeviceFamily, none } from '../device/family';
import { listedStates } from '../device/scenes';
import { accessRows, alarmRows, pictureRows, recordingRows } from './detail/rows';
import { StreamSection } from './detail/StreamSection';
import * as kinds from './kinds';
import { cameraRemoval, cameraSharing } from './sharing';
import { askCloudCameras, getSatesCameraBatch, HandlerResponseCamera } from './state';
import { LinkedCloudCamera, LinkedStreamCamera } from './views/LinkedCameras';

export const cameraFamilies: DeviceFamily[] = [
  {
    name: 'cloudCameras',
    kinds: kinds.cloudCameras,
    ...none(
      'remotes',
      'firmware',
      'recover',
      'onReply',
      'askState',
      'onLoad',
      'control',
      'turn',
      'bluetooth',
      'timers',
      'placement',
      'reportFields',
      'askNetworks',
      'turnBlindly',
      'links',
      'trial',
    ),
    knows: { toldByCamera: 'moment' },
    askStates: askCloudCameras,
    scenes: {
      conditions: listedStates(() => [
        { select: ACTION_ON, text: 'state.cameraReports', value: ACTION_ON },
      ]),
    },
    screen: () => KEY_NAME_VIZO_CAMERA,
    tile: { hold: 'nothing' },
    liveView: () => LinkedCloudCamera,
    info: {
      sections: () => [alarmRows, recordingRows, pictureRows, accessRows],
    },
    removal: cameraRemoval,
    sharing: cameraSharing,
  },
  {
    name: 'streamCameras',
    kinds: kinds.streamCameras,
    ...none(
      'knows',
      'remotes',
      'firmware',
      'recover',
      'askState',
      'onLoad',
      'control',
      'turn',
      'removal',
      'sharing',
      'bluetooth',
      'timers',
      'scenes',
      'placement',
      'reportFields',
      'askNetworks',
      'turnBlindly',
      'links',
      'trial',
    ),
    askStates: getSatesCameraBatch,
    onReply: ({ device, frame }) => HandlerResponseCamera(device, frame),
    screen: () => KEY_NAME_CAMERA_SCREEN,
    tile: { hold: KEY_NAME_CAMERA_DETAIL },
    liveView: () => LinkedStreamCamera,
    info: { sections: () => [() => StreamSection] },
  },
];

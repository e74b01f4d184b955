import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import { cancelJob } from '../app/outbox/outbox';
import { pendingJobs } from '../app/outbox/slice';
import { GatewayCodes } from '../device/frames/GatewayCodes';
import type { Feature } from '../feature';
import { AutoLockScreen } from './doors/AutoLockEditor';
import { EditAlarmWarningCloseDoor } from './doors/EditAlarmWarningCloseDoor';
import { EditAlarmNew } from './editor/EditAlarmNew';
import { gatewayTimers, handleAlarmList, handleAlarmState, handleDeletedAlarm } from './gateway';
import { ListAlarm } from './list/ListAlarm';
import { changeLoop, type LoopChange } from './loops/serverLoops';
import { TimerLoopAddScreen } from './loops/TimerLoopAddScreen';
import { TimerLoopListScreen } from './loops/TimerLoopListScreen';
import { alarmReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';
import { cancelMoves, moveTimer } from './timerHosts';

const screens = {
  [routes.KEY_NAME_LIST_ALARM]: { component: () => ListAlarm },
  [routes.KEY_NAME_EDIT_ALARM]: { component: () => EditAlarmNew },
  [routes.KEY_NAME_AUTO_LOCK_DOOR]: { component: () => AutoLockScreen },
  [routes.KEY_NAME_TIMER_LOOP_LIST_SCREEN]: { component: () => TimerLoopListScreen },
  [routes.KEY_NAME_TIMER_LOOP_ADD_SCREEN]: { component: () => TimerLoopAddScreen },
  [routes.KEY_NAME_EDIT_ALARM_WARNING_CLOSE_DOOR]: { component: () => EditAlarmWarningCloseDoor },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const alarms = {
  slices: { alarm: alarmReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
  jobs: [moveTimer, changeLoop],
  linkStores: [gatewayTimers],
  gatewayReplies: {
    [GatewayCodes.GET_LIST_ALARM_LAN]: handleAlarmList,
    [GatewayCodes.ACTIVE_ALARM_COLLECTION]: handleAlarmState,
    [GatewayCodes.DELETE_COLLECTION_AUTO_LAN]: handleDeletedAlarm,
  },
  onDeviceRemove: ({ id }) => ({
    async finish() {
      await cancelMoves(({ deviceId }) => deviceId === id);
      for (const job of pendingJobs<LoopChange>(changeLoop))
        if (job.data.deviceId === id) await cancelJob(job);
    },
  }),
} satisfies Feature;

import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { changeDevice } from '../../device/changes';
import type { DeviceReply } from '../../device/family';
import { DeviceCmd } from '../../device/frames/DeviceCmd';
import type { DeviceReplies } from '../../device/replies';

declare module '../../app/records' {
  interface DeviceRecord {
    /** dBm, of a device on the test bench */
    rssi?: number;
    /** 1 while its clock runs */
    rtc?: unknown;
    /** it takes new firmware */
    isUpdating?: boolean;
  }
}

/** What only the test bench wants to know of a device; all else its family reads. */
const tell =
  (toldBy: (frame: DeviceReply['frame']) => Partial<DeviceRecord>) =>
  ({ device, frame }: DeviceReply) => {
    // The same words come from the devices of a house.
    if (device.id !== device.root_id) return;
    appStore.dispatch(changeDevice(device, toldBy(frame)));
  };

const info = tell(({ streng, rtc }) => ({
  // A device that comes back may tell less than one that was asked.
  ...(streng !== undefined && { rssi: streng as number }),
  ...(rtc !== undefined && { rtc }),
}));

/** the command that brings new firmware */
const CODE_UPDATE = 129;

export const benchReplies: DeviceReplies = {
  [DeviceCmd.CODE_ESP_ONLINE]: info,
  [DeviceCmd.CODE_GET_ESP_INFO]: info,
  [CODE_UPDATE]: tell(() => ({ isUpdating: undefined })),
};

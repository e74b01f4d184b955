import type { ViewStyle } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { getColorBackgroundDevice, getColorIconDevice } from '../deviceColors';
import { moderated } from '../scale';
import { TextView } from '../TextView';

// For screens that draw device cards of their own.

/** A square card in the look of the device's state. */
export const getDeviceStyle = (device: DeviceRecord): ViewStyle => ({
  width: '100%',
  aspectRatio: 1,
  alignItems: 'center',
  justifyContent: 'space-evenly',
  backgroundColor: getColorBackgroundDevice(device),
});

/** The same, two in a row of the window. */
export const getDeviceStyleNew = (device: DeviceRecord): ViewStyle => ({
  ...getDeviceStyle(device),
  width: WIDTH_SCREEN / 2 - 30,
  borderColor: '#ededed',
});

export const TextNameDevice = ({ device }: { device: DeviceRecord }) => (
  <TextView
    text={device.name}
    numberOfLines={1}
    style={{ fontSize: moderated(11), color: getColorIconDevice(device) }}
  />
);

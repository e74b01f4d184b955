import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ApiUrlTable, getBaseApi, isChange } from './app/server/urls';
import { settings } from './app/settings';

/** Changes without a line in a table, and why. */
const exceptions: Record<string, readonly string[]> = {
  'They only count or report something': [
    'Banner/pressBanner',
    'Reward/setViewPost',
    'User/reportInfoLogin',
    'banner/click',
    'popup/mark_action',
    'product/increase_view',
    'report/user_action',
    'statistic/add',
    'suggest/add_user_click',
    'video/skip',
    'video/statistic',
    'video/statistic_product',
  ],
  'The server has no list that contains them': [
    'Device/assignUserForSensor',
    'Device/updateInfoDled',
    'Device/updateInfoSim',
    'Lock/requestControl',
    'Notify/addFeedback',
    'Remote/requestNewAC',
    'RfCenter/inviteJoinTeam',
    'Thief/inviteJoinTeam',
    'User/uploadImage',
    'agency/add_device',
    'label/link_device',
    'label/remove_agency',
    'rate/add',
    'rate/add_agency',
    'rate/skip',
    'room/add',
  ],
  'They have tests of their own': [
    'Device/register',
    'Device/removeUserDefault',
    'Device/shareDeviceByQrCode',
    'Dled/changeDeviceOfTheme',
    'Otp/confirmOtp',
    'Otp/getOtp',
    'User/activeEmail',
    'User/blockUser',
    'User/changePassword',
    'User/changePasswordByPhone',
    'User/getOtpViaEmail',
    'User/register',
    'bot/send_message',
  ],
  'The app never sends them': [
    'Alarm/deleteAlarm',
    'Banner/closeBanner',
    'Device/acceptShareDevice',
    'Electric/deleteHistory',
    'Notify/readAll',
    'Otp/resendOtp',
    'Room/acceptRoom',
    'Room/deleteRoomShared',
    'Room/denyRoom',
  ],
};

test('every change is tried with every fault of the network', () => {
  const { setBaseUrl: _, ...builders } = ApiUrlTable;
  const places = [getBaseApi(), ...Object.values(settings.services)];
  const paths = Object.values(builders as Record<string, (...values: never[]) => unknown>)
    .map((build) => String(build(...(['1', '2', '3'] as never[]))).split('?')[0] ?? '')
    .filter((url) => places.some((place) => url.startsWith(place)) && isChange(url))
    .map((url) => url.split('/').slice(-2).join('/'));
  const tables = readdirSync(__dirname, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('/everyChange.test.ts'))
    .map((name) => readFileSync(join(__dirname, name), 'utf8'))
    .join('\n');
  const isTried = (path: string) => tables.includes(`'${path}'`) || tables.includes(`'${path}: `);
  const untried = [...new Set(paths)].filter((path) => !isTried(path));
  expect(untried.sort()).toEqual(Object.values(exceptions).flat().sort());
});

import { getInfoDevicePhone } from './helpers/phone';
import { equalVal } from './helpers/values';
import { startReplied } from './lifecycle';
import type { Id } from './records';
import { RequestClient } from './server/RequestClient';
import { ApiUrlTable } from './server/urls';
import { currentHouse } from './session';
import { setLoadingBannerOnly } from './slices/notices';
import { appStore } from './store';

/** The sections with which the server answers the start of a house's home screen. */
export interface HomeInitReply {
  dataInit?: Record<string, unknown> | null;
  dataImage?: Record<'icon_device' | 'icon_room' | 'icon_scene' | 'icon_ir', IconEntry[]>;
  dataVersion?: Record<string, unknown>[];
  dataNotify?: { type: string; id?: string | number; value?: unknown; [member: string]: unknown }[];
  dataPopup?: {
    dataLastNotifyApp?: Record<string, unknown> | null;
    dataSupporter?: unknown;
    ratingAgency?: unknown;
  };
  dataScene?: { dataGroupAction?: unknown[]; dataGroupActionSuggest?: unknown[] };
  /** the broker list, sealed */
  dataMqtt?: string;
  dataOther?: Record<string, unknown>;
}

export interface IconEntry {
  id: string | number;
  name: string;
}

/**
 * Asks the server for all that the home screen of a house starts with, and hands each section to the
 * feature that reads it. A reply that comes after the house was changed is dropped. An empty id stands for a
 * user without a house.
 */
export async function initDataSovelan(
  token_id: string,
  home_id: Id,
  onFail?: (error: unknown) => void,
) {
  try {
    const phone = await getInfoDevicePhone();
    const deviceInfo = JSON.stringify({
      token_id,
      device_info: [phone.brand, phone.model, phone.deviceName].join(' - '),
      version_os: phone.sysVer,
      version_app: phone.appVer,
    });
    const reply = await RequestClient.postData(ApiUrlTable.initHomeSovelanMerger(), {
      version: 2,
      dev: 0,
      token_id,
      home_id,
      deviceInfo,
    });
    const isDue = () => equalVal(currentHouse()?.id ?? '', home_id);
    if (reply.data) await startReplied(reply.data as HomeInitReply, { id: home_id }, isDue);
  } catch (error) {
    onFail?.(error);
  } finally {
    appStore.dispatch(setLoadingBannerOnly(false));
  }
}

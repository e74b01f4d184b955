import {
  ROOT_TYPE_FAN_OEM_AC,
  ROOT_TYPE_FAN_OEM_DC,
  ROOT_TYPE_FAN_OEM_IR,
} from '../app/constants/kinds';
import { CATEGORY_AC } from '../app/constants/remotes';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse, currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { getRootType } from '../device/frameKey';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { isRootTypeIR } from '../device/helpers/remotes';
import { fetchListRoom } from '../device/loading';
import { getDeviceListByTopicPub } from '../device/lookup';
import { MQTTControl } from '../device/mqtt/send';
import { addDeviceRootWithData } from '../device/requests';
import type { AcBrandEntry, TvBrandEntry } from './records';
import { setListBrandAC, setListBrandTV, setListIRChild } from './slices';

// What IR hubs know, and the remotes that are made from it.

export const getListBrandAC = () => RequestClient.get<AcBrandEntry[]>(ApiUrlTable.urlListBrandAC());
export const getListBrandTV = () => RequestClient.get<TvBrandEntry[]>(ApiUrlTable.urlListBrandTV());

/** Loads the brands of air-conditioners and televisions, each as it comes. Fails when one cannot be had. */
export const loadBrands = () =>
  Promise.all([
    getListBrandAC().then(({ data }) => appStore.dispatch(setListBrandAC(data ?? []))),
    getListBrandTV().then(({ data }) => appStore.dispatch(setListBrandTV(data ?? []))),
  ]);

const fansWithRemotes = [ROOT_TYPE_FAN_OEM_IR, ROOT_TYPE_FAN_OEM_AC, ROOT_TYPE_FAN_OEM_DC];

/** The remotes that a hub sends for: they listen where it speaks. */
export const remotesOf = (topicpub: string): DeviceRecord[] =>
  getDeviceListByTopicPub(topicpub).filter(
    ({ root_type: kind }) => !isRootTypeIR(kind) && !fansWithRemotes.includes(kind),
  );
export const loadListIrChild = (topicpub: string) =>
  void appStore.dispatch(setListIRChild(remotesOf(topicpub)));

/** The hub then names the brand of the air-conditioner whose own remote is pressed before it. */
export const startLearnAutoAC = (hub: DeviceRecord) =>
  MQTTControl.send(hub, MQTTCommand.cmd_start_learn_ir_auto(getRootType(hub)));
export const finishLearnAutoAC = (hub: DeviceRecord) =>
  MQTTControl.send(hub, MQTTCommand.cmd_finish_learn_ir_auto(getRootType(hub)));

/** The children of a hub are registered with its topics. */
const IR_TYPE = 'ir';

/** Makes a remote for an air-conditioner whose codes the hub knows; gives its record. */
export async function saveAC(
  hub: DeviceRecord,
  brand: AcBrandEntry,
): Promise<DeviceRecord | undefined> {
  const { data } = await addDeviceRootWithData({
    token_id: currentUser()?.token_id ?? '',
    ir_root: hub.root_id,
    name: `${translate('ac')} ${brand.name.toUpperCase()}`,
    topicsub: hub.topicsub,
    topicpub: hub.topicpub,
    type: IR_TYPE,
    remote_id: brand.remote_id,
    cate_id: CATEGORY_AC,
    brand_id: brand.brand,
    home_id: currentHouse()?.id ?? '',
  });
  await appStore.dispatch(fetchListRoom());
  return data?.[0];
}

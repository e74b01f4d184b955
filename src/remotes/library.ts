import {
  ROOT_TYPE_FAN_OEM_AC,
  ROOT_TYPE_FAN_OEM_DC,
  ROOT_TYPE_FAN_OEM_IR,
} from '../app/constants/kinds';
import type { DeviceRecord, Id } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { getRootType } from '../device/frameKey';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { type IrRemoteButton, isRootTypeIR } from '../device/helpers/remotes';
import { getDeviceListByTopicPub } from '../device/lookup';
import { MQTTControl } from '../device/mqtt/send';
import type { AcBrandEntry, TvBrandEntry } from './records';
import { setListBrandAC, setListBrandTV } from './slices';
import { tellHub } from './tellHub';

// What IR hubs know, and the remotes that are made from it.

export const getListBrandAC = () => RequestClient.get<AcBrandEntry[]>(ApiUrlTable.urlListBrandAC());
export const getListBrandTV = () => RequestClient.get<TvBrandEntry[]>(ApiUrlTable.urlListBrandTV());

/** The models of a brand of televisions, and the keys of one of them. */
export const getModelTV = (brand: Id) =>
  RequestClient.get<{ id: Id }[]>(ApiUrlTable.urlListModelTV(brand));
export const getDataRemote = (model: Id) =>
  RequestClient.get<IrRemoteButton[]>(ApiUrlTable.urlDataRemoteTV(model));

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

/** The hub then names the brand of the air-conditioner whose own remote is pressed before it. False when it was not told. */
export const startLearnAutoAC = (hub: DeviceRecord, onFailed: () => void): boolean =>
  tellHub(hub, MQTTCommand.cmd_start_learn_ir_auto(getRootType(hub)), (answer) => {
    if (!answer) onFailed();
  });
export const finishLearnAutoAC = (hub: DeviceRecord) =>
  MQTTControl.send(hub, MQTTCommand.cmd_finish_learn_ir_auto(getRootType(hub)));

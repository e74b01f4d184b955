import { installLifecycle } from './app/lifecycle';
import { installScreens } from './app/navigation/screens';
import { installEffects, installSlices } from './app/store';
import { installTexts } from './app/texts/translate';
import { installAutomationShelf } from './automation/shelf';
import { installBench, installBenchShelves } from './device/bench';
import { installFamilies } from './device/family';
import { installFirmwareReader } from './device/firmware';
import { installHouseSource } from './device/houseSource';
import { installGatewayReplies, installJoiningReplies } from './device/lan/replies';
import { installTopicReaders } from './device/mqtt/topics';
import { installRegistrars } from './device/registrars';
import { installDeviceReplies } from './device/replies';
import { installRoads } from './device/roads';
import type { Feature } from './feature';

/** Hands to each registry what the features bring. Runs once, before the first screen. */
export function install(features: readonly Feature[]) {
  for (const {
    texts,
    effects,
    families,
    roads,
    houseSource,
    firmware,
    topics,
    deviceReplies,
    gatewayReplies,
    joiningReplies,
    automationShelf,
    bench,
    benchShelves,
    registrars,
  } of features) {
    if (texts) installTexts(texts);
    if (effects) installEffects(effects);
    if (families) installFamilies(families);
    if (roads) installRoads(roads);
    if (houseSource) installHouseSource(houseSource);
    if (firmware) installFirmwareReader(firmware);
    if (topics) installTopicReaders(topics);
    if (deviceReplies) installDeviceReplies(deviceReplies);
    if (gatewayReplies) installGatewayReplies(gatewayReplies);
    if (joiningReplies) installJoiningReplies(joiningReplies);
    if (automationShelf) installAutomationShelf(automationShelf);
    if (bench) installBench(bench);
    if (benchShelves) installBenchShelves(benchShelves);
    if (registrars) installRegistrars(registrars);
  }
  installSlices(Object.assign({}, ...features.map((feature) => feature.slices)));
  installScreens(features);
  installLifecycle(features);
}

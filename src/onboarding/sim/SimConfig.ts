import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { getDeviceListByRootID } from '../../device/lookup';
import type { Registrar } from '../../device/registrars';
import { updateInfoDeviceRoot } from '../../device/requests';
import { getTopicPubByTopicSub, isRootId } from '../../device/topics';
import { finishOnboarding } from '../common/finishOnboarding';
import { CONFIGURE } from '../common/steps';
import type { RunControl } from '../common/useRun';
import { createTopicSubSim, SIM_RESULT_SUCCESS, sendMessageConfig } from './settings';

/** ms; the mobile network may take long to wake the device */
const PATIENCE = 60_000;

/** Each set-up gives it new topics. */
export const simRestorer: Registrar = async ({ rootId, ...topics }) => {
  await updateInfoDeviceRoot(rootId, topics);
  return [];
};

/** Finds a device by its SIM card and takes it into the house. */
export class SimConfig {
  /** changes with every search, and when the person has left: answers to the one before are dropped */
  private search = 0;

  constructor(
    private run: RunControl,
    private onDone: () => void,
  ) {}

  /** `rootId`: who has to answer, where that is known */
  async start(simId: string, rootId?: string) {
    const user = currentUser();
    if (!user) return;
    const { run } = this;
    const search = ++this.search;
    const retry = () => this.start(simId, rootId);
    run.restart();
    const code = Math.floor(Date.now() / 1000);
    const answer = await sendMessageConfig(simId, code, PATIENCE).catch(() => null);
    if (search !== this.search) return;
    if (answer === null) return run.fail(translate('noInternetText'), retry);
    if (!answer) return run.fail(translate('sim.silent'), retry);
    const { device_id, result } = answer;
    const isMeant = isRootId(device_id) && (!rootId || device_id === rootId);
    if (!isMeant || result !== SIM_RESULT_SUCCESS) return run.fail(translate('configFail'), retry);

    run.reach(CONFIGURE);
    const topicSub = createTopicSubSim(user.id, device_id, code);
    const topicPub = getTopicPubByTopicSub(topicSub);
    const isRestoreDevice = getDeviceListByRootID(device_id).length > 0;
    const topics = { rootId: device_id, topicSub, topicPub, isRestoreDevice };
    const { onDone } = this;
    const restoration = { by: 'knownSim', notes: {} };
    finishOnboarding({ topics, restoration, onDone, from: TYPE_QR_GENERATE_MESH }, run);
  }

  stop() {
    this.search++;
  }
}

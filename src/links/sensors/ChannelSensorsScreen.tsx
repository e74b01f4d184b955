import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView } from 'react-native';
import { useBusy } from '../../account/parts/useBusy';
import { SMOKE_SENSOR_TYPE, STAIR_SENSOR_LINKED_OFFLINE_TYPE } from '../../app/constants/links';
import { KEY_SENSOR_SELECT_CONNECTION } from '../../app/constants/routes';
import { flashMessageShowSuccess, flashMessageShowWarning } from '../../app/flash';
import { convertTimeToMinute } from '../../app/helpers/dates';
import { equalVal, padNumber } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { InfoRow } from '../../components/InfoRow';
import { Message } from '../../components/Message';
import { ModalDelayMos } from '../../components/pickers/ModalDelayMos';
import {
  ModalSelectTimeRange,
  type TimeRangeHandle,
} from '../../components/pickers/ModalSelectTimeRange';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { SettingSwitch } from '../../components/SettingRows';
import { getDeviceById } from '../../device/lookup';
import { mayTellSetting } from '../../device/maySet';
import { isUserAdmin } from '../../device/rights';
import { mayDelete, tellLink } from '../ask';
import { LinkCard, LinkRow } from '../parts/LinkRow';
import type { SensorLinkGroup } from '../records';
import {
  askForHours,
  askForSensors,
  commandsTo,
  type Hours,
  hasHours,
  hoursOf,
  isWholeDay,
  questionForHours,
  type Rules,
  setActive,
  takesRulesAtOnce,
  unlinkSensor,
} from './commands';
import { type LinkedSensor, useLinkedSensors } from './linkedSensors';

/** seconds */
const DELAY = { min: 5, max: 600, step: 5 };
/** as switches have it before anybody sets another one */
const USUAL_DELAY = 30;

/** Staff corrects with which switches a stair sensor works. */
const mayCorrect = ({ t }: LinkedSensor) =>
  isUserAdmin(currentUser()) &&
  equalVal(t, STAIR_SENSOR_LINKED_OFFLINE_TYPE) &&
  screens.has(KEY_SENSOR_SELECT_CONNECTION);
const correct = (sen: LinkedSensor) =>
  RootNavigator.navigate(KEY_SENSOR_SELECT_CONNECTION, { sen });

/** The sensors that drive a channel, and how it treats them. */
export const ChannelSensorsScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(channel) => <ChannelSensors channel={channel} />}</IfDevice>
);

function ChannelSensors({ channel }: { channel: DeviceRecord }) {
  const { sensors, groups } = useLinkedSensors(channel);
  const { isBusy, run } = useBusy();
  const refresh = () => {
    askForSensors(channel);
    askForHours(channel);
  };
  const ask = useEffectEvent(refresh);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each channel
  useEffect(() => ask(), [channel.id]);

  /** Tells the channel one thing after the other; it may refuse or be silent at any of them. */
  const tell = async (...commands: string[]) => {
    for (const command of commands)
      if (!(await tellLink({ device: channel, command }))) return false;
    refresh();
    return true;
  };
  const unlink = async (sensor: LinkedSensor) => {
    const question = translate('links.askUnlink', { name: sensor.name, device: channel.name });
    if (!mayTellSetting(channel) || !(await mayDelete(question))) return;
    if (await tell(unlinkSensor(channel, sensor)))
      flashMessageShowSuccess(translate('deleteLinkSuccess'));
  };

  const [group] = groups;
  const isOn = !equalVal(group?.en, 0);
  return (
    <ScreenFrame title={channel.name}>
      {sensors.length === 0 ? (
        <Message picture={ImageRegistry.noData} text={translate('links.noSensors')} />
      ) : (
        <ScrollView contentContainerStyle={{ paddingBottom: space.xl }}>
          <LinkCard title={translate('links.sensors')}>
            {sensors.map((sensor) => (
              <LinkRow
                key={`${sensor.id_mac}${sensor.act1}`}
                device={sensor.device}
                name={sensor.name}
                sub={sensor.sub}
                onPress={mayCorrect(sensor) ? () => correct(sensor) : undefined}
                onDelete={() => void run(() => unlink(sensor))}
              />
            ))}
          </LinkCard>
          {group ? (
            <LinkCard title={translate('links.rules')}>
              <SettingSwitch
                icon="motion-sensor"
                text={translate('links.active')}
                value={isOn}
                mayChange={() => !isBusy && mayTellSetting(channel)}
                onChange={(value) => void run(() => tell(setActive(channel, group, value)))}
              />
              {groups.every(({ t }) => equalVal(t, SMOKE_SENSOR_TYPE)) ? null : (
                <RuleRows channel={channel} group={group} tell={tell} />
              )}
            </LinkCard>
          ) : null}
        </ScrollView>
      )}
    </ScreenFrame>
  );
}

const timeOf = (minutes: number) =>
  `${padNumber(Math.floor(minutes / 60))}:${padNumber(minutes % 60)}`;

interface RuleRowsProps {
  channel: DeviceRecord;
  group: SensorLinkGroup;
  tell: (...commands: string[]) => Promise<boolean>;
}

/** How long a motion counts, and at which hours. */
function RuleRows({ channel, group, tell }: RuleRowsProps) {
  const [isDelayOpen, setDelayOpen] = useState(false);
  const [areHoursOpen, setHoursOpen] = useState(false);
  const picker = useRef<TimeRangeHandle>(null);
  const hours = hoursOf(channel);
  const rules: Rules = { ...hours, delay: group.delay ?? USUAL_DELAY };
  const change = async (next: Partial<Rules>) => {
    // What it keeps now would be lost with what is not known.
    if (
      takesRulesAtOnce(channel) &&
      !(await tellLink({ device: channel, command: questionForHours(channel) }))
    )
      return false;
    const now = { ...rules, ...hoursOf(getDeviceById(channel.id) ?? channel) };
    return tell(...commandsTo(channel, now, { ...now, ...next }));
  };

  const setDelay = (delay: number) => {
    if (delay >= DELAY.min && delay <= DELAY.max) return change({ delay });
    flashMessageShowWarning(translate('linkSensorDelayText'));
    return false;
  };
  const setHours = (next: Hours) => {
    if (next.start === next.end && !isWholeDay(next))
      return flashMessageShowWarning(translate('errorTimeLink'));
    void change(next);
  };
  const openHours = () => {
    if (!isWholeDay(hours)) picker.current?.setTimeStartEnd(timeOf(hours.start), timeOf(hours.end));
    setHoursOpen(true);
  };
  return (
    <>
      <InfoRow
        icon="timer-outline"
        title="links.delay"
        sub={translate('links.seconds', { num: rules.delay })}
        onPress={() => mayTellSetting(channel) && setDelayOpen(true)}
      />
      <ModalDelayMos
        isVisible={isDelayOpen}
        onHind={() => setDelayOpen(false)}
        title={translate('links.delay')}
        value={Number(rules.delay)}
        {...DELAY}
        onSubmit={setDelay}
      />
      {hasHours(channel) ? (
        <>
          <SettingSwitch
            icon="clock-outline"
            text={translate('links.hours')}
            sub={
              isWholeDay(hours)
                ? translate('links.wholeDay')
                : `${timeOf(hours.start)} – ${timeOf(hours.end)}`
            }
            value={!isWholeDay(hours)}
            mayChange={() => mayTellSetting(channel)}
            onChange={(isLimited) => (isLimited ? openHours() : setHours({ start: 0, end: 0 }))}
          />
          {isWholeDay(hours) ? null : (
            <InfoRow
              icon="clock-edit-outline"
              title="links.otherHours"
              onPress={() => mayTellSetting(channel) && openHours()}
            />
          )}
          <ModalSelectTimeRange
            ref={picker}
            isVisible={areHoursOpen}
            setIsVisible={setHoursOpen}
            title={translate('links.hours')}
            onValueChange={(start, end) =>
              setHours({ start: convertTimeToMinute(start), end: convertTimeToMinute(end) })
            }
          />
        </>
      ) : null}
    </>
  );
}

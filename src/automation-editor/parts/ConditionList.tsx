import { useRef, useState } from 'react';
import { TYPE_COLLECTION_AUTO_AND, TYPE_COLLECTION_AUTO_OR } from '../../app/constants/collections';
import { TYPE_CONDITION } from '../../app/constants/picker';
import { KEY_NAME_SELECT_DEVICE } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import {
  type Condition,
  type DeviceCondition,
  newKey,
  type TimeCondition,
} from '../../automation/records';
import { setListCondition } from '../../automation/slices';
import {
  ModalSelectTimeRange,
  type TimeRangeHandle,
} from '../../components/pickers/ModalSelectTimeRange';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextButton } from '../../components/TextButton';
import { scenesOf } from '../../device/scenes';
import { textOfCondition } from '../conditions';
import { useChoosing } from './Choosing';
import { EditorSection } from './EditorSection';
import { DeviceRow, EntryRow, Sign } from './EntryRow';
import { daysText, WeeklyTimeModal } from './WeeklyTimeModal';

/** with which a new period begins */
const NIGHT = { start: '18:00', end: '06:00' };

interface ConditionListProps {
  /** `TYPE_COLLECTION_AUTO_...` */
  type: string;
  onType: (type: string) => void;
}

/** What has to be the case for an automation to run. */
export function ConditionList({ type, onType }: ConditionListProps) {
  const dispatch = useAppDispatch();
  const conditions = useAppSelector((state) => state.collection.listCondition);
  const { ask, sheet } = useChoosing();
  const menu = useRef<SheetHandle>(null);
  const typeSheet = useRef<SheetHandle>(null);
  const range = useRef<TimeRangeHandle>(null);
  const [isWindowOpen, setWindowOpen] = useState(false);
  const [isTimeOpen, setTimeOpen] = useState(false);
  const isAnd = type === TYPE_COLLECTION_AUTO_AND;

  const save = (next: Condition[]) => dispatch(setListCondition(next));
  /** There is one time window, and one time of the week: a new one takes the place of the old. */
  const put = (next: Condition, isOld: (one: Condition) => boolean) =>
    save(
      conditions.some(isOld)
        ? conditions.map((one) => (isOld(one) ? { ...next, stored: one.stored } : one))
        : [...conditions, next],
    );
  const change = (condition: DeviceCondition) => {
    const { device, select } = condition;
    const from = scenesOf(device).conditions;
    if (!from) return;
    ask({
      ...{ device, from, value: select },
      onChoose: (state) =>
        save(conditions.map((one) => (one === condition ? { ...condition, select: state } : one))),
    });
  };
  const openWindow = () => {
    const { window } = conditions.find((one) => 'window' in one) ?? { window: NIGHT };
    range.current?.setTimeStartEnd(window.start, window.end);
    setWindowOpen(true);
  };

  const row = (condition: Condition) => {
    const onRemove = () => save(conditions.filter((one) => one !== condition));
    if ('window' in condition)
      return (
        <EntryRow
          key={condition.key}
          picture={<Sign icon="clock-outline" />}
          name={translate('timePeriod')}
          text={`${condition.window.start} – ${condition.window.end}`}
          onPress={openWindow}
          onRemove={onRemove}
        />
      );
    if ('time' in condition)
      return (
        <EntryRow
          key={condition.key}
          picture={<Sign icon="calendar-clock" />}
          name={condition.time}
          place={daysText(condition.days)}
          onPress={() => setTimeOpen(true)}
          onRemove={onRemove}
        />
      );
    return (
      <DeviceRow
        key={condition.key}
        device={condition.device}
        text={textOfCondition(condition)}
        open="selectState"
        onPress={() => change(condition)}
        onRemove={onRemove}
      />
    );
  };
  const time = conditions.find((one): one is TimeCondition => 'time' in one);
  return (
    <>
      <EditorSection
        title={translate('conditionCollection')}
        right={
          <TextButton
            text={translate(isAnd ? 'typeAnd' : 'typeOr')}
            icon="chevron-down"
            onPress={() => typeSheet.current?.open()}
          />
        }
        hint={translate('conditionBlankText')}
        add={{ text: translate('automation.addCondition'), onPress: () => menu.current?.open() }}
      >
        {conditions.map(row)}
      </EditorSection>
      {sheet}
      <AppBottomSheetMenu
        ref={typeSheet}
        title={translate('typeConditionText')}
        items={[
          {
            title: translate('typeAnd'),
            subtitle: translate('exampleTypeAnd'),
            isCurrent: isAnd,
            onPress: () => onType(TYPE_COLLECTION_AUTO_AND),
          },
          {
            title: translate('typeOr'),
            subtitle: translate('exampleTypeOr'),
            isCurrent: !isAnd,
            onPress: () => onType(TYPE_COLLECTION_AUTO_OR),
          },
        ]}
      />
      <AppBottomSheetMenu
        ref={menu}
        title={translate('automation.addCondition')}
        items={[
          {
            icon: 'motion-sensor',
            title: translate('automation.whenDevice'),
            onPress: () => RootNavigator.navigate(KEY_NAME_SELECT_DEVICE, { TYPE: TYPE_CONDITION }),
          },
          {
            icon: 'calendar-clock',
            title: translate('automation.whenTime'),
            onPress: () => setTimeOpen(true),
          },
          {
            icon: 'clock-outline',
            title: translate('automation.onlyBetween'),
            onPress: openWindow,
          },
        ]}
      />
      <ModalSelectTimeRange
        ref={range}
        isVisible={isWindowOpen}
        setIsVisible={setWindowOpen}
        title={translate('timePeriod')}
        onValueChange={(start, end) =>
          put({ key: newKey(), window: { start, end } }, (one) => 'window' in one)
        }
      />
      <WeeklyTimeModal
        isVisible={isTimeOpen}
        known={time}
        onClose={() => setTimeOpen(false)}
        onChange={(next) => put({ key: newKey(), ...next }, (one) => 'time' in one)}
      />
    </>
  );
}

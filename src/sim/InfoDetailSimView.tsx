import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS, KEY_NAME_SMS_CONTROL } from '../app/constants/routes';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal, formatMoney, isPhoneNumber } from '../app/helpers/values';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord, Numeric } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { useTheme } from '../app/theme/theme';
import { space } from '../app/theme/tokens';
import { writeMoment } from '../app/written';
import { SettingChoice } from '../components/devices/SettingRows';
import { ModalAction } from '../components/dialogs/ModalAction';
import { ModalTextInput } from '../components/dialogs/ModalTextInput';
import { LoadingView } from '../components/fetched/LoadingView';
import { TextInputView } from '../components/fields/TextInputView';
import { getLeverSimSignalSVGRequire } from '../components/pictures/signals';
import { InfoRow } from '../components/rows/InfoRow';
import { TextView } from '../components/TextView';
import { checkOnline } from '../device/DeviceStatus';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import type { InfoSectionProps } from '../device/family';
import { kindOf } from '../device/kinds';
import { maySet, mayTellSetting } from '../device/maySet';
import { tellSetting } from '../device/settings';
import { SimCmdNew } from './SimCmdNew';
import * as sim from './sim';

interface RowProps {
  device: DeviceRecord;
}

/** What can be done with the SIM card of a device. Gates only show what is left on it. */
export function InfoDetailSimView({ device }: InfoSectionProps) {
  const { root_type: kind, operator = 0 } = device;
  const palette = useTheme();
  const isSwitch = FunctionCustom.isTypeSim(kind);
  const tellsNumber = [SimCmdNew.VAL_SIM_VINAPHONE, SimCmdNew.VAL_SIM_MOBILEPHONE].some((code) =>
    equalVal(operator, code),
  );
  return (
    <>
      {isSwitch ? <NumberRow device={device} /> : null}
      {tellsNumber ? (
        <UssdRow device={device} title="sim.checkPhone" code={sim.codeOfOwnNumber(device)} />
      ) : null}
      {kindOf(kind)?.sim?.hasNoBalance ? null : (
        <UssdRow
          device={device}
          title={sim.getTitleMenuCheckMoney(device)}
          sub={balanceOf(device)}
          code={sim.BALANCE}
        />
      )}
      {isSwitch ? (
        <>
          <InfoRow
            icon="phone-check-outline"
            title="sim.phoneListControlViaSms"
            onPress={() =>
              maySet(device) &&
              RootNavigator.navigate(KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS, { deviceId: device.id })
            }
          />
          <InfoRow
            icon="message-cog-outline"
            title="deviceControlSIM"
            onPress={() => {
              if (!maySet(device)) return;
              if (sim.getPhoneOfSim(device))
                RootNavigator.navigate(KEY_NAME_SMS_CONTROL, { deviceId: device.id });
              else flashMessageShowWarning(translate('notGetPhone'));
            }}
          />
          <SendRow device={device} />
          <InputRow device={device} />
        </>
      ) : null}
      <InfoRow
        svgComponent={getLeverSimSignalSVGRequire(device)}
        iconColor={checkOnline(device) ? undefined : palette.red}
        title="waveLevel"
        sub={sim.getLevelSignal(device)}
        styleSubContent={checkOnline(device) ? undefined : { color: palette.red }}
      />
    </>
  );
}

function NumberRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  const [fault, setFault] = useState<string>();
  const [isSaving, setSaving] = useState(false);
  const close = () => {
    setFault(undefined);
    setOpen(false);
  };
  const save = async (text: string) => {
    const phone = text.trim();
    if (!isPhoneNumber(phone)) return setFault(translate('plsCheckNB'));
    setFault(undefined);
    setSaving(true);
    const command = SimCmdNew.getCmdSetPhoneOfSim(device.root_type, phone);
    const isTaken = await tellSetting(device, command, { done: 'successPhone' });
    setSaving(false);
    if (isTaken) close();
  };
  return (
    <>
      <InfoRow
        icon="sim-outline"
        title="sim.phoneNumberSim"
        sub={sim.getPhoneOfSim(device) || translate('unknown')}
        onPress={() => mayTellSetting(device) && setOpen(true)}
      />
      <ModalTextInput
        isVisible={isOpen}
        title={translate('devicePhoneInstall')}
        text={sim.getPhoneOfSim(device)}
        inputLabel={translate('phoneNumber')}
        TextInputViewProps={{ keyboardType: 'phone-pad' }}
        yesText={translate('save')}
        errMessage={fault}
        isLoading={isSaving}
        keepTextAfterSubmit
        onHind={close}
        onSubmit={save}
      />
    </>
  );
}

/** What the server has noted of the last balance. */
function balanceOf(device: DeviceRecord): string | undefined {
  const { money, money_time } = extraOf(device);
  if (!money || !money_time) return undefined;
  return `${formatMoney(money as Numeric)} VNĐ - ${writeMoment(String(money_time))}`;
}

interface UssdRowProps extends RowProps {
  title: TextKey;
  sub?: string;
  /** that the device dials */
  code: string;
}

/** Asks the mobile network something; its answer may take a while. */
function UssdRow({ device, title, sub, code }: UssdRowProps) {
  const [isOpen, setOpen] = useState(false);
  const [answer, setAnswer] = useState('');
  const ask = async () => {
    if (!mayTellSetting(device)) return;
    setAnswer('');
    setOpen(true);
    try {
      setAnswer((await sim.runUssd(device, code)) || translate('sim.noAnswer'));
    } catch {
      setAnswer(translate('sim.noAnswer'));
    }
  };
  return (
    <>
      <InfoRow icon="cash-multiple" title={title} sub={sub} onPress={ask} />
      <ModalAction
        isVisible={isOpen}
        title={translate(title)}
        yesText={translate('done')}
        isHindNoBtn
        onYes={() => setOpen(false)}
        onHind={() => setOpen(false)}
      >
        <Body>
          {answer ? null : <LoadingView />}
          <TextView
            aria-live="polite"
            text={answer || translate('sim.pleaseWaitCheck')}
            style={{ textAlign: 'center' }}
          />
        </Body>
      </ModalAction>
    </>
  );
}

const Body = ({ children }: { children: ReactNode }) => (
  <View style={{ padding: space.l, gap: space.m }}>{children}</View>
);

/** ms that a message may take to leave */
const SENT = 30_000;

function SendRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  const [phone, setPhone] = useState('');
  const [text, setText] = useState('');
  const [isSending, setSending] = useState(false);
  const open = () => {
    setPhone('');
    setText('');
    setOpen(true);
  };
  const send = async () => {
    if (!phone.trim()) return flashMessageShowWarning(translate('plsCheckNB'));
    if (!text.trim()) return flashMessageShowWarning(translate('plsCheckSMS'));
    setSending(true);
    const command = SimCmdNew.getCmdSendSms(device.root_type, phone.trim(), text.trim());
    const isSent = await tellSetting(device, command, { timeout: SENT, done: 'sendSMSSuccess' });
    setSending(false);
    if (isSent) setOpen(false);
  };
  return (
    <>
      <InfoRow
        icon="message-arrow-right-outline"
        title="sendSMS"
        onPress={() => mayTellSetting(device) && open()}
      />
      <ModalAction
        isVisible={isOpen}
        title={translate('sendSMS')}
        yesText={translate('send')}
        isLoading={isSending}
        onYes={send}
        onHind={() => setOpen(false)}
      >
        <Body>
          <TextInputView
            label={translate('numberReceive')}
            keyboardType="phone-pad"
            value={phone}
            onChangeText={setPhone}
          />
          <TextInputView
            label={translate('sim.message')}
            multiline
            value={text}
            onChangeText={setText}
          />
        </Body>
      </ModalAction>
    </>
  );
}

/** What a switch does when something happens at its input. */
function InputRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  const [raise, setRaise] = useState(0);
  const [faill, setFaill] = useState(0);
  const [isSaving, setSaving] = useState(false);
  const save = async (mode: number, begin = 0, end = 0) => {
    const edges = [begin, end].map((state) => sim.withChannel(device, state)) as [number, number];
    setSaving(true);
    const isTaken = await tellSetting(
      device,
      SimCmdNew.getCmdSetInputMode(device.root_type, mode, ...edges),
    );
    setSaving(false);
    if (isTaken) setOpen(false);
  };
  const choose = (mode: number) => {
    if (mode === sim.BUTTON) return save(mode);
    setRaise(sim.inputStateOf(device.raise));
    setFaill(sim.inputStateOf(device.faill));
    setOpen(true);
  };
  const states = sim.inputStates.map((text, value) => ({ value, text: translate(text) }));
  return (
    <>
      <SettingChoice
        icon="electric-switch"
        text={translate('inputMode')}
        sub={sim.getNameInputOption(device)}
        choices={[
          { value: sim.BUTTON, text: translate('modeButton') },
          { value: sim.STATE, text: translate('statusMode') },
        ]}
        mayChange={() => mayTellSetting(device)}
        isSaving={isSaving && !isOpen}
        onChoose={choose}
      />
      <ModalAction
        isVisible={isOpen}
        title={translate('inputMode')}
        yesText={translate('save')}
        isLoading={isSaving}
        onYes={() => save(sim.STATE, raise, faill)}
        onHind={() => setOpen(false)}
      >
        <Body>
          {(
            [
              ['raise', raise, setRaise],
              ['faill', faill, setFaill],
            ] as const
          ).map(([title, state, change]) => (
            <SettingChoice
              key={title}
              text={translate(title)}
              sub={states[state]?.text}
              choices={states}
              mayChange={() => true}
              onChoose={change}
            />
          ))}
        </Body>
      </ModalAction>
    </>
  );
}

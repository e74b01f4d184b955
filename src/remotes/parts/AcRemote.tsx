import { type ReactNode, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { POWER_OFF, POWER_ON } from '../../app/constants/remotes';
import { equalVal } from '../../app/helpers/values';
import { vibrateOnCommand } from '../../app/phone/touchFeedback';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { AppBottomSheetSearchMenu } from '../../components/sheets/AppBottomSheetSearchMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { AC_CHOICES } from '../airConditioner';
import { clamp, type Span, textOfSpan } from '../allowed';
import { choices, faceOf } from '../options';
import type { AcAbilities, AcChoice, AcState } from '../records';
import { PowerKeys } from './PowerKeys';
import { TemperatureKeys } from './TemperatureKeys';

interface AcRemoteProps {
  abilities: AcAbilities;
  /** If it's unknown, what the first command starts from */
  state: AcState;
  isKnown?: boolean;
  isOffline?: boolean;
  isSending?: boolean;
  /** The temperatures that can be set */
  span: Span;
  /** Whether the state is for a timer or scene */
  isLater?: boolean;
  /** Returns false if the user may not change the state now, and shows why. */
  mayChange?: (power?: number) => boolean;
  /** `delay`: ms in which another tap may follow */
  choose: (change: Partial<AcState>, delay: number) => void;
  /** Shown above the buttons */
  children?: ReactNode;
}

/** The state of an air conditioner, and the buttons of its remote. */
export function AcRemote(props: AcRemoteProps) {
  const { abilities, state, isKnown = true, isOffline, mayChange = () => true } = props;
  const styles = useStyles();
  const palette = useTheme();
  const isShown = isKnown && !isOffline;
  const isOn = isShown && state.power === POWER_ON;
  const sheet = useRef<SheetHandle>(null);
  const [choice, setChoice] = useState<AcChoice>('mode');
  /** The allowed temperatures, after the user has tried to leave them */
  const [limit, setLimit] = useState<string>();

  const change = (part: Partial<AcState>, delay = 0) => {
    vibrateOnCommand();
    props.choose(part, delay);
  };
  const step = (by: number, delay: number) => {
    const { span, isLater } = props;
    const temp = clamp(span, state.temp + by);
    setLimit(temp === state.temp + by ? undefined : textOfSpan(span, isLater));
    change({ temp }, delay);
  };
  const turn = (power: number) => {
    if (mayChange(power)) change({ power });
  };
  const openOptions = (name: AcChoice) => {
    if (!mayChange()) return;
    setChoice(name);
    sheet.current?.open();
  };

  const options = abilities[choice] ?? [];
  const optionOf = (name: AcChoice) =>
    abilities[name]?.findLast(({ code }) => equalVal(code, state[name] ?? ''));
  const power = isKnown && !isOn ? 'off' : undefined;
  const status = props.isSending ? 'tile.sending' : isOffline ? 'offline' : power;
  return (
    <>
      <ScrollView contentContainerStyle={styles.page}>
        {props.children}
        <TemperatureKeys
          temp={isKnown ? `${state.temp}°C` : '--'}
          isOn={isOn}
          status={status && translate(status)}
          limit={limit}
          mayChange={mayChange}
          step={step}
        />
        <PowerKeys
          off={{ onPress: () => turn(POWER_OFF) }}
          on={{ onPress: () => turn(POWER_ON) }}
        />
        <View style={styles.choices}>
          {AC_CHOICES.filter((name) => abilities[name]?.length).map((name) => {
            const face = faceOf(name, optionOf(name));
            const value = isShown ? face.name : '--';
            return (
              <Touch
                key={name}
                aria-label={`${translate(choices[name].title)}, ${value}`}
                onPress={() => openOptions(name)}
                style={styles.choice}
              >
                <IconView
                  icon={face.icon}
                  iconSize={26}
                  iconColor={isOn ? palette.main : palette.icon}
                />
                <View style={styles.texts}>
                  <TextView
                    text={translate(choices[name].title)}
                    numberOfLines={1}
                    style={styles.title}
                  />
                  <TextView
                    text={value}
                    numberOfLines={1}
                    style={[styles.value, !isOn && styles.valueOff]}
                  />
                </View>
              </Touch>
            );
          })}
        </View>
      </ScrollView>
      <AppBottomSheetSearchMenu
        ref={sheet}
        title={translate(choices[choice].title)}
        searchEnabled={false}
        height={0.5}
        items={options.map((option) => {
          const { name, icon } = faceOf(choice, option);
          return { title: name, icon };
        })}
        selectedIndex={options.findLastIndex(({ code }) => equalVal(code, state[choice] ?? ''))}
        onClickItemListener={({ originalIndex }) => {
          sheet.current?.close();
          change({ [choice]: Number(options[originalIndex]?.code) });
        }}
      />
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { alignItems: 'center', padding: space.l, paddingBottom: space.xxxl, gap: space.xl },
  choices: { alignSelf: 'stretch', flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  choice: {
    flexGrow: 1,
    flexBasis: '45%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: 64,
    paddingVertical: space.m,
    // Leaves enough width for the texts on narrow phones.
    paddingHorizontal: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  texts: { flex: 1 },
  title: { fontSize: fontSize.small, color: palette.textSubTitle },
  value: { fontSize: fontSize.body, fontWeight: fontWeight.bold, color: palette.textTitle },
  valueOff: { color: palette.textSubTitle },
}));

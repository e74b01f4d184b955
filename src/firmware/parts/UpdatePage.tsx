import type { ReactNode, Ref } from 'react';
import { ScrollView, View } from 'react-native';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { TextView } from '../../components/TextView';
import type { FirmwareVersionInfo } from '../slices';
import { BottomSheetFwVersion, type FirmwareSheet } from './BottomSheetFwVersion';
import { ProgressBar } from './ProgressBar';
import type { useUpdate } from './useUpdate';

interface UpdatePageProps {
  title: TextKey;
  /** what is updated */
  name: string;
  /** how far it is */
  state: ReturnType<typeof useUpdate>;
  canStart: boolean;
  onStart: () => void;
  /** staff choose the version */
  sheet: Ref<FirmwareSheet>;
  onSelect: (firmware: FirmwareVersionInfo) => void;
  /** versions, in a card */
  rows: ReactNode;
  /** what to do, above them */
  children: ReactNode;
}

/** Updates what the person stands beside with the phone. */
export function UpdatePage(props: UpdatePageProps) {
  const { title, name, state, canStart, onStart, sheet, onSelect, rows, children } = props;
  const { info, isUpdating, percent, text } = state;
  const styles = useStyles();
  const palette = useTheme();
  return (
    <ScreenFrame
      title={translate(title)}
      action={{
        text: translate(info?.problem ? 'retry' : 'update'),
        loading: isUpdating,
        disabled: !canStart,
        onPress: onStart,
      }}
    >
      <ScrollView contentContainerStyle={styles.content}>
        {children}
        <View style={styles.card}>{rows}</View>
        {isUpdating ? <ProgressBar percent={percent} label={name} /> : null}
        {text ? (
          <TextView
            text={text}
            role={info?.problem ? 'alert' : undefined}
            style={[styles.text, info?.problem && { color: palette.red }]}
          />
        ) : null}
      </ScrollView>
      <BottomSheetFwVersion ref={sheet} onSelect={onSelect} />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  content: { alignItems: 'center', gap: space.l, padding: space.l },
  text: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
  card: {
    alignSelf: 'stretch',
    paddingVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));

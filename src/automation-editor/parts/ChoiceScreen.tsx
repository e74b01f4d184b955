import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useGoBack } from '../../app/navigation/useGoBack';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { ChoicePicker } from '../../components/pickers/ChoicePicker';
import { ScreenFrame } from '../../components/ScreenFrame';
import type { Question } from './Choosing';

/** Chooses what a device does or reports, where that takes more than a list. */
export function ChoiceScreen({ route: { params } }: { route: { params: Question } }) {
  const { device, from, onChoose, onRemove } = params;
  const styles = useStyles();
  const palette = useTheme();
  const goBack = useGoBack();
  const [value, setValue] = useState(params.value);
  const isChosen = value !== undefined && from.textOf(device, value) !== '';
  return (
    <ScreenFrame
      title={device.name}
      right={
        onRemove ? (
          <BarButton
            icon="trash-can-outline"
            color={palette.red}
            label={translate('deleteSelect')}
            onPress={() => {
              onRemove();
              goBack();
            }}
          />
        ) : undefined
      }
      action={{
        text: translate('done'),
        disabled: !isChosen,
        onPress: () => {
          onChoose(value);
          goBack();
        },
      }}
    >
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <ChoicePicker device={device} from={from} value={value} onChange={setValue} />
        </View>
      </ScrollView>
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l },
  card: { paddingVertical: space.s, borderRadius: radius.l, backgroundColor: palette.item },
}));

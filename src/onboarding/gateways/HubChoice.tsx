import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ChoiceRow } from '../../components/rows/ChoiceRow';
import { BoxActions } from '../common/ConfigBoxView';

interface HubChoiceProps {
  isSceneButton: boolean;
  onChoose: (isWithHub: boolean) => void;
}

/** Asks whether a device should work with a gateway, or only with the phone and nearby devices. */
export function HubChoice({ isSceneButton, onChoose }: HubChoiceProps) {
  const palette = useTheme();
  const styles = useStyles();
  const [isWithHub, setWithHub] = useState(true);
  const card = (isHub: boolean, text: string, sub: string) => (
    <View style={styles.card}>
      <ChoiceRow
        role="radio"
        isChosen={isWithHub === isHub}
        text={text}
        sub={sub}
        onPress={() => setWithHub(isHub)}
      >
        <IconView
          image={isHub ? ImageRegistry.iconLanOn : ImageRegistry.rfOnl}
          iconSize={32}
          iconColor={palette.main}
        />
      </ChoiceRow>
    </View>
  );
  return (
    <>
      <ScrollView role="radiogroup" contentContainerStyle={styles.list}>
        {card(
          true,
          translate('configSensorHS'),
          translate(isSceneButton ? 'zel.configZelHSText' : 'configSensorText'),
        )}
        {card(
          false,
          translate('configSensorNotHS'),
          translate(isSceneButton ? 'zel.configZelNoHSDes' : 'configSensorNotHSText'),
        )}
      </ScrollView>
      <BoxActions actions={[{ text: translate('next'), onPress: () => onChoose(isWithHub) }]} />
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  list: { padding: space.l, gap: space.m },
  card: { borderRadius: radius.l, backgroundColor: palette.item },
}));

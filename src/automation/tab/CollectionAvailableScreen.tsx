import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { Id } from '../../app/records';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { ChoiceRow } from '../../components/ChoiceRow';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { newKey } from '../records';
import { addAction } from '../slices';

/** Chooses scenes that an automation runs. */
export function CollectionAvailableScreen() {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const goBack = useGoBack();
  const scenes = useAppSelector((state) => state.collection.collectionBase) ?? [];
  const [chosen, setChosen] = useState<Id[]>([]);
  const toggle = (id: Id) =>
    setChosen(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]);
  const save = () => {
    const wanted = scenes.filter(({ id }) => chosen.includes(id));
    dispatch(addAction(wanted.map(({ id, name }) => ({ key: newKey(), scene: { id, name } }))));
    goBack();
  };
  return (
    <ScreenFrame
      title={translate('selectCollection')}
      action={{ text: translate('done'), onPress: save, disabled: chosen.length === 0 }}
    >
      {scenes.length > 0 ? (
        <ScrollView contentContainerStyle={styles.list}>
          <View style={styles.card}>
            {scenes.map(({ id, name }) => (
              <ChoiceRow
                key={id}
                role="checkbox"
                isChosen={chosen.includes(id)}
                text={name}
                onPress={() => toggle(id)}
              />
            ))}
          </View>
        </ScrollView>
      ) : (
        <Message picture={ImageRegistry.noData} text={translate('noCollection')} />
      )}
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  list: { padding: space.l },
  card: { borderRadius: radius.l, backgroundColor: palette.item },
}));

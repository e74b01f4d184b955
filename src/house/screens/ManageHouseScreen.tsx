import { useState } from 'react';
import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { AppBar } from '../../components/AppBar';
import { BarButton } from '../../components/BarButton';
import { ListHouse } from '../parts/ListHouse';
import { ModalAddHouseNew } from '../parts/ModalAddHouseNew';

/** The user's houses. */
export function ManageHouseScreen() {
  const styles = useStyles();
  const [isAdding, setAdding] = useState(false);
  return (
    <View style={styles.screen}>
      <AppBar
        title={translate('houseManagement')}
        onBackPress
        right={
          <BarButton icon="plus" label={translate('addNewHome')} onPress={() => setAdding(true)} />
        }
      />
      <ListHouse />
      <ModalAddHouseNew isVisible={isAdding} isShowGMT onHind={() => setAdding(false)} />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
}));

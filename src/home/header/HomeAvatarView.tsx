import { StyleSheet } from 'react-native';
import { KEY_NAME_CHANGE_AVATAR } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { AvatarView } from '../../components/AvatarView';
import { scaled } from '../../components/scale';
import { Touch } from '../../components/Touch';

/** a quarter of the short side of the window */
export const avatarSizeInHome = scaled(350 / 4);

/** The user's picture, which opens his profile. Its middle lies on the upper edge of its place. */
export function HomeAvatarView() {
  const user = useAppSelector((state) => state.user);
  return (
    <Touch
      aria-label={translate('profile')}
      onPress={() => RootNavigator.navigate(KEY_NAME_CHANGE_AVATAR)}
      style={styles.place}
    >
      <AvatarView user={user} sizeAvatar={avatarSizeInHome} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  place: { alignSelf: 'center', marginTop: -avatarSizeInHome / 2 },
});

import { useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, RefreshControl, StyleSheet } from 'react-native';
import { confirm } from '../../app/alert';
import { OWEN_ROLE_HOUSE } from '../../app/constants/roles';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { HouseRecord } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { MenuEntry } from '../../components/sheets/menuCards';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { Touch } from '../../components/Touch';
import { HousePresenter, switchHouse } from '../HousePresenter';
import {
  acceptOwnershipHouseAlert,
  cancelOwnershipHouseAlert,
  getListDataTransferHouse,
  getListReceivedTransferHouse,
  rejectOwnershipHouseAlert,
} from '../ownership';
import { post } from '../requests';
import { type HouseState, setStateTransferHouse } from '../slices/house';
import { ItemHouse } from './ItemHouse';
import { ModalAddHouseNew } from './ModalAddHouseNew';

/** The offered houses, which wait for an answer, then the user's, those on their way to others marked. */
export function housesToShow(state: HouseState): HouseRecord[] {
  const { allHouse, listTransferHouse, listReceivedTransferHouse } = state;
  const own = (allHouse ?? []).map((house) => {
    const transfer = listTransferHouse.find(({ id }) => equalVal(id, house.id));
    return transfer ? { ...transfer, rooms: house.rooms } : house;
  });
  return [...listReceivedTransferHouse, ...own];
}

const presenter = new HousePresenter();

async function setDefaultHouse({ id: home_id }: HouseRecord) {
  try {
    const { message } = await post(ApiUrlTable.urlSetHomeDefault(), { home_id });
    flashMessageShowSuccess(message);
    presenter.loadData();
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** Asks, and gives the house back to whom it belongs. */
async function deleteHome(house: HouseRecord) {
  const isSure = await confirm({
    title: translate('house.leave'),
    message: translate('house.leaveQuestion', { name: house.name }),
    ok: translate('house.leave'),
    cancel: translate('cancel'),
    destructive: true,
  });
  if (!isSure) return;
  try {
    const { user_home_id = '' } = house;
    const { message } = await post(ApiUrlTable.urlDeleteHomeShared(), { user_home_id });
    flashMessageShowSuccess(message);
    presenter.leaveHouse(house);
  } catch (error) {
    flashMessageShowError(error);
  }
}

async function deleteHouse(house: HouseRecord) {
  const isSure = await confirm({
    title: translate('house.delete'),
    message: translate('house.deleteQuestion', { name: house.name }),
    ok: translate('delete'),
    cancel: translate('cancel'),
    destructive: true,
  });
  if (isSure) await presenter.deleteHouse(house, () => {});
}

/** All houses that have to do with the user, and what he can do with each. */
export function ListHouse() {
  const palette = useTheme();
  const dispatch = useAppDispatch();
  const state = useAppSelector(({ house }) => house);
  const isLoading = useAppSelector(({ room }) => room.isFetch);
  const token = useAppSelector(({ user }) => user.token_id ?? '');
  const menu = useRef<SheetHandle>(null);
  /** the house whose menu is open; whether it has locks is not known at first */
  const [chosen, setChosen] = useState<{ house: HouseRecord; hasLocks?: boolean }>();
  const [edited, setEdited] = useState<HouseRecord | null>(null);
  const [isEditing, setEditing] = useState(false);

  const loadOffers = useCallback(() => {
    getListDataTransferHouse(dispatch, token);
    getListReceivedTransferHouse(dispatch, token);
  }, [dispatch, token]);
  const load = useCallback(() => {
    loadOffers();
    presenter.loadData();
  }, [loadOffers]);
  useEffect(loadOffers, [loadOffers]);
  useEffect(() => {
    if (!state.stateTransferHouse) return;
    dispatch(setStateTransferHouse(false));
    load();
  }, [dispatch, load, state.stateTransferHouse]);

  const isDefault = ({ id }: HouseRecord) => equalVal(id, state.allHouse?.[0]?.id);
  const isOwn = ({ home_role }: HouseRecord) => equalVal(home_role, OWEN_ROLE_HOUSE);

  /** A house whose smart locks are still registered in it cannot be deleted. */
  async function checkHouseHasRivolock(house: HouseRecord) {
    const answer = await post(ApiUrlTable.urlCheckHouseHasRivo(), { home_id: house.id }).catch(
      flashMessageShowError,
    );
    const hasLocks = answer?.data === true;
    setChosen((now) => (now?.house === house ? { house, hasLocks } : now));
  }
  const openMenu = (house: HouseRecord) => {
    setChosen({ house });
    menu.current?.open();
    if (isOwn(house)) checkHouseHasRivolock(house);
  };

  const entriesOf = ({ house, hasLocks }: NonNullable<typeof chosen>): MenuEntry[] => {
    if (!isOwn(house))
      return [
        { icon: 'exit-to-app', title: translate('house.leave'), onPress: () => deleteHome(house) },
      ];
    const edit = () => {
      setEdited(house);
      setEditing(true);
    };
    const toDefault: MenuEntry = {
      icon: 'home-heart',
      title: translate('house.setDefault'),
      onPress: () => setDefaultHouse(house),
    };
    return [
      { icon: 'pencil-outline', title: translate('changerInfoHouse'), onPress: edit },
      ...(isDefault(house) ? [] : [toDefault]),
      {
        icon: 'trash-can-outline',
        iconColor: palette.red,
        title: translate('house.delete'),
        colorTitle: palette.red,
        subtitle: hasLocks ? translate('house.hasLocks') : undefined,
        right: hasLocks === undefined ? <LoadingViewSmall /> : undefined,
        onPress: () => {
          if (hasLocks) flashMessageShowWarning(translate('house.hasLocks'));
          else if (hasLocks === false) deleteHouse(house);
        },
      },
    ];
  };

  const renderIconChoose = (house: HouseRecord) => {
    if (house.isReceivedHouse)
      return (
        <>
          <RowButton
            icon="cancel"
            color={palette.red}
            label={translate('rejectOwnership')}
            onPress={() => rejectOwnershipHouseAlert(house, token, dispatch)}
          />
          <RowButton
            icon="check-bold"
            color={palette.main}
            label={translate('acceptOwnership')}
            onPress={() => acceptOwnershipHouseAlert(house, token, dispatch)}
          />
        </>
      );
    if (house.isTransferHouse)
      return (
        <RowButton
          icon="cancel"
          color={palette.red}
          label={translate('cancelOwnership')}
          onPress={() => cancelOwnershipHouseAlert(house, token, dispatch)}
        />
      );
    return (
      <RowButton
        icon="dots-vertical"
        color={palette.icon}
        label={translate('house.options', { name: house.name })}
        onPress={() => openMenu(house)}
      />
    );
  };

  const isCurrent = ({ id }: HouseRecord) => equalVal(id, state.house?.id);
  const open = (house: HouseRecord) => {
    if (!isCurrent(house)) switchHouse(house);
  };
  return (
    <>
      <FlatList
        role="radiogroup"
        data={housesToShow(state)}
        keyExtractor={({ id, isReceivedHouse }) => `${id}${isReceivedHouse ? ' offered' : ''}`}
        renderItem={({ item }) => (
          <ItemHouse
            house={item}
            isCurrent={isCurrent(item)}
            isDefault={isDefault(item)}
            onPress={item.isReceivedHouse ? undefined : () => open(item)}
          >
            {renderIconChoose(item)}
          </ItemHouse>
        )}
        contentContainerStyle={styles.list}
        ListEmptyComponent={<Message picture={ImageRegistry.noData} text={translate('noHouse')} />}
        refreshControl={
          <RefreshControl
            refreshing={isLoading}
            onRefresh={load}
            colors={[palette.main]}
            tintColor={palette.main}
          />
        }
      />
      <AppBottomSheetMenu
        ref={menu}
        title={chosen?.house.name}
        items={chosen ? entriesOf(chosen) : []}
      />
      <ModalAddHouseNew
        isVisible={isEditing}
        house={edited}
        isUpdate
        isShowGMT
        onHind={() => setEditing(false)}
      />
    </>
  );
}

interface RowButtonProps {
  icon: string;
  color: string;
  label: string;
  onPress: () => void;
}

const RowButton = ({ icon, color, label, onPress }: RowButtonProps) => (
  <Touch aria-label={label} onPress={onPress} style={styles.button}>
    <IconView icon={icon} iconSize={24} iconColor={color} iconStyle={styles.icon} />
  </Touch>
);

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: space.m, padding: space.l },
  button: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  icon: { margin: 0 },
});

import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { ScrollView } from 'react-native';
import { ROOT_TYPE_IR_WIFI } from '../../app/constants/kinds';
import {
  KEY_INFO_DEVICE,
  KEY_NAME_AC,
  KEY_REQUEST_NEW_REMOTE_AC,
} from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ScreenFrame } from '../../components/ScreenFrame';
import { AppBottomSheetSearchMenu } from '../../components/sheets/AppBottomSheetSearchMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextView } from '../../components/TextView';
import { ListDevice } from '../../components/tiles/ListDevice';
import { askForState } from '../../device/askForState';
import { getDeviceById } from '../../device/lookup';
import { checkPermission } from '../../device/rights';
import { loadBrands, remotesOf } from '../library';
import { FindBrand } from '../parts/FindBrand';
import type { AcBrandEntry } from '../records';

/** An IR hub with the remotes that it sends for, and all ways to make another one. */
export const IRScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Hub hub={device} />}</IfDevice>
);

function Hub({ hub }: { hub: DeviceRecord }) {
  const styles = useStyles();
  const rooms = useAppSelector((state) => state.room.room);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the remotes are read from the rooms
  const remotes = useMemo(() => remotesOf(hub.topicpub), [hub.topicpub, rooms]);
  const brands = useAppSelector((state) => state.ir.listBrandAC);
  const menu = useRef<SheetHandle>(null);
  const list = useRef<SheetHandle>(null);
  const [isFinding, setFinding] = useState(false);

  const load = useCallback(() => loadBrands().catch(flashMessageShowError), []);
  useEffect(() => {
    void load();
  }, [load]);
  const { id } = hub;
  const count = remotes.length;
  // The hub tells whether it is online; a new remote waits for that too.
  useEffect(() => {
    const now = getDeviceById(id);
    if (now && count >= 0) askForState([now]);
  }, [id, count]);

  const tryOut = (brand: AcBrandEntry) => {
    const isThere = remotes.some(({ brand: own }) =>
      equalVal((own as { id?: string } | undefined)?.id ?? '', brand.brand),
    );
    // Its answers name the brand only: two remotes of one brand could not be told apart.
    if (isThere && hub.root_type !== ROOT_TYPE_IR_WIFI)
      return flashMessageShowWarning(translate('AcControlExits', { name: brand.name }));
    RootNavigator.navigate(KEY_NAME_AC, { device: hub, brand });
  };

  const ways = [
    {
      title: translate('ac.addFromList'),
      icon: 'air-conditioner',
      onPress: () => list.current?.open(),
    },
    ...(hub.root_type === ROOT_TYPE_IR_WIFI
      ? []
      : [
          {
            title: translate('ac.findBrand'),
            icon: 'remote',
            onPress: () => setFinding(true),
          },
        ]),
    {
      title: translate('titleAddRemoteAC'),
      icon: 'help-circle-outline',
      onPress: () => RootNavigator.navigate(KEY_REQUEST_NEW_REMOTE_AC),
    },
  ];
  return (
    <ScreenFrame
      title={hub.name}
      right={
        <BarButton
          icon="cog-outline"
          label={translate('ir.settings')}
          onPress={() => RootNavigator.navigate(KEY_INFO_DEVICE, { device: hub })}
        />
      }
      action={{
        text: translate('ir.addRemote'),
        onPress: () => {
          if (!checkPermission(hub)) return;
          if (!brands) void load();
          menu.current?.open();
        },
      }}
    >
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={<PullToRefresh refreshing={false} onRefresh={() => void load()} />}
      >
        <TextView
          text={remotes.length ? translate('ir.remotes') : translate('ir.noRemotes')}
          style={styles.count}
        />
        <ListDevice data={remotes} tag="IR" />
      </ScrollView>
      <AppBottomSheetSearchMenu
        ref={menu}
        title={translate('ir.addRemote')}
        searchEnabled={false}
        height={0.5}
        items={ways}
        onClickItemListener={({ onPress }) => {
          menu.current?.close();
          onPress();
        }}
      />
      <AppBottomSheetSearchMenu
        ref={list}
        title={translate('selectModel')}
        items={(brands ?? []).map((brand) => ({ title: brand.name, brand }))}
        onClickItemListener={({ brand }) => {
          list.current?.close();
          tryOut(brand);
        }}
      />
      <FindBrand hub={hub} isOpen={isFinding} onClose={() => setFinding(false)} onFound={tryOut} />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.m, paddingBottom: space.xxxl, gap: space.s },
  count: { marginLeft: space.s, fontSize: fontSize.body, color: palette.textSubTitle },
}));

import { type ReactElement, useCallback, useState } from 'react';
import type { RefreshControlProps } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { type RootState, useAppSelector } from '../../app/store';
import { space } from '../../app/theme/tokens';
import { CustomSwitch } from '../../components/buttons/CustomSwitch';
import { LoadingViewSmall } from '../../components/fetched/LoadingViewSmall';
import { useLoaded } from '../../components/fetched/useFetched';
import { LongList } from '../../components/lists/LongList';
import { getListGateway } from '../../device/lan/gateway';
import { getDeviceById } from '../../device/lookup';
import { checkPermissionHouse } from '../../device/rights';
import { reachesDevices } from '../../device/roads';
import { askGateways } from '../gateways';
import { getDataCollectionAuto } from '../loading';
import { canOpen } from '../opening';
import type { CollectionRecord } from '../records';
import { canRest, updateActive } from '../saving';
import { Gap, Place } from './CollectionPressList';
import { CollectionRow } from './CollectionRow';
import { useOpening } from './useOpening';

/**
 * All that runs by itself: what gateways keep, one after the other, then what the server does. That there is nothing
 * is known only when all of them have said so.
 */
function knownAutomations({ collection }: RootState): CollectionRecord[] | null {
  const { listCollectionAutoLanWithGateway, listStairLanWithGateway, collectionAuto } = collection;
  const entries = [
    ...Object.values(listCollectionAutoLanWithGateway).flat(),
    ...Object.values(listStairLanWithGateway).flat(),
    ...(collectionAuto ?? []),
  ];
  const haveAllTold =
    collectionAuto !== null &&
    getListGateway().every(({ id }) => listCollectionAutoLanWithGateway[id]);
  return entries.length > 0 || haveAllTold ? entries : null;
}

/** A gateway numbers automations and stairs apart. */
const keyOf = ({ id, type, gatewayId = '' }: CollectionRecord) => `${gatewayId} ${type} ${id}`;

interface CollectionAutoListProps {
  collections: CollectionRecord[];
  empty: ReactElement | undefined;
  header: ReactElement;
  footer: ReactElement;
  refreshControl: ReactElement<RefreshControlProps>;
}

export function CollectionAutoList(props: CollectionAutoListProps) {
  const { collections, empty, header, footer, refreshControl } = props;
  return (
    <LongList
      data={collections}
      keyExtractor={keyOf}
      refreshControl={refreshControl}
      numColumns={isIpadOrTablet() ? 2 : 1}
      contentContainerStyle={{ padding: space.l }}
      ItemSeparatorComponent={Gap}
      ListEmptyComponent={empty}
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      renderItem={({ item }) => (
        <Place>
          <AutomationRow key={keyOf(item)} collection={item} />
        </Place>
      )}
    />
  );
}

function AutomationRow({ collection }: { collection: CollectionRecord }) {
  const [isOpening, open] = useOpening(collection);
  const { gatewayId } = collection;
  return (
    <CollectionRow
      collection={collection}
      sub={gatewayId === undefined ? undefined : getDeviceById(gatewayId)?.name}
      onPress={canOpen(collection) ? open : undefined}
      right={isOpening ? <LoadingViewSmall /> : <ActiveSwitch collection={collection} />}
    />
  );
}

/** Lets an automation rest, or work again. It moves when whoever keeps the automation has agreed. */
function ActiveSwitch({ collection }: { collection: CollectionRecord }) {
  const [isSaving, setSaving] = useState(false);
  const isActive = equalVal(collection.active ?? 0, 1);
  if (!canRest(collection)) return null;
  const change = async () => {
    if (!checkPermissionHouse()) return;
    setSaving(true);
    try {
      await updateActive(collection, !isActive);
    } catch (error) {
      flashMessageShowError(error);
    }
    setSaving(false);
  };
  return isSaving ? (
    <LoadingViewSmall />
  ) : (
    <CustomSwitch
      aria-label={collection.name}
      value={isActive}
      onValueChange={() => void change()}
    />
  );
}

type Entries = CollectionRecord[] | null | undefined;
const isSameList = (one: Entries, other: Entries) =>
  one?.length === other?.length && !!one?.every((entry, index) => entry === other?.[index]);

/** Loads what runs by itself in a house, again when another gateway has come into it, or into reach. */
export function useAutomations(houseId: Id | undefined) {
  const gateways = useAppSelector(() =>
    getListGateway()
      .map(({ id }) => id)
      .join(),
  );
  const isReached = useAppSelector(reachesDevices);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another house, gateway or road is another question
  const load = useCallback(async () => {
    const [[automations]] = await Promise.all([askGateways(), getDataCollectionAuto()]);
    // Older gateways know no stairs, and say nothing of them.
    for (const answer of automations) if (answer.status === 'rejected') throw answer.reason;
  }, [houseId, gateways, isReached]);
  return useLoaded(knownAutomations, load, isSameList);
}

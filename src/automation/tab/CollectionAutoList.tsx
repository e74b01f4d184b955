import { type ReactElement, useState } from 'react';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { type RootState, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { CustomSwitch } from '../../components/CustomSwitch';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { LongList } from '../../components/LongList';
import { PullToRefresh } from '../../components/PullToRefresh';
import { getDeviceById } from '../../device/lookup';
import { checkPermissionHouse } from '../../device/rights';
import { canOpen } from '../opening';
import type { CollectionRecord } from '../records';
import { canRest, updateActive } from '../saving';
import { Gap } from './CollectionPressList';
import { CollectionRow } from './CollectionRow';
import { useOpening } from './useOpening';

/** All that runs by itself: what gateways keep, one after the other, then what the server does. */
export function concatListCollectionAuto({ collection }: RootState): CollectionRecord[] {
  const { listCollectionAutoLanWithGateway, listStairLanWithGateway, collectionAuto } = collection;
  return [
    ...Object.values(listCollectionAutoLanWithGateway).flat(),
    ...Object.values(listStairLanWithGateway).flat(),
    ...(collectionAuto ?? []),
  ];
}

interface CollectionAutoListProps {
  collections: CollectionRecord[];
  empty: ReactElement | undefined;
  footer: ReactElement;
  onRefresh: () => void;
}

export function CollectionAutoList(props: CollectionAutoListProps) {
  const { collections, empty, footer, onRefresh } = props;
  const { open, opening } = useOpening();
  return (
    <LongList
      data={collections}
      extraData={opening}
      keyExtractor={({ id, gatewayId = '' }) => `${gatewayId} ${id}`}
      refreshControl={<PullToRefresh refreshing={false} onRefresh={onRefresh} />}
      contentContainerStyle={{ padding: space.l }}
      ItemSeparatorComponent={Gap}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      renderItem={({ item }) => (
        <CollectionRow
          collection={item}
          sub={item.gatewayId === undefined ? undefined : getDeviceById(item.gatewayId)?.name}
          onPress={canOpen(item) ? () => open(item) : undefined}
          right={
            opening === item.id ? (
              <LoadingViewSmall />
            ) : (
              <ActiveSwitch key={item.id} collection={item} />
            )
          }
        />
      )}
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
      const message = await updateActive(collection, !isActive);
      flashMessageShowSuccess(
        message || translate(isActive ? 'automation.rests' : 'automation.works'),
      );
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

export const useAutomations = () => useAppSelector(concatListCollectionAuto, isSameList);

const isSameList = (one: CollectionRecord[], other: CollectionRecord[]) =>
  one.length === other.length && one.every((entry, index) => entry === other[index]);

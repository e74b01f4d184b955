import { useCallback } from 'react';
import { View } from 'react-native';
import { ADD_BY_BUY_MORE, ADD_BY_SHARE_POST, ADD_BY_SOVELAN } from '../../app/constants/rewards';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { myToken } from '../../app/session';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';
import { writeMoment } from '../../app/written';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { FetchedPage } from '../../components/fetched/FetchedPage';
import { Message } from '../../components/fetched/Message';
import { useFetched } from '../../components/fetched/useFetched';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { MenuItem } from '../../components/rows/MenuItem';
import type { WarrantyHistoryEntry } from '../records';
import { getListHistory } from './requests';

/** How often the warranty of a device was extended, and by what. */
export const HistoryWarranty = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <History device={device} />}</IfDevice>
);

function History({ device: { root_id, name } }: { device: DeviceRecord }) {
  const styles = useStyles();
  const history = useFetched(
    useCallback(async () => (await getListHistory(root_id, myToken())).data ?? [], [root_id]),
  );
  return (
    <ScreenFrame title={translate('extendedWarrantySetting.historyWarranty', { name })}>
      <FetchedPage of={history}>
        {(entries) =>
          entries.length ? (
            <View style={styles.list}>
              {entries.map((entry, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: entries have no id and stay in their order
                <Entry key={index} entry={entry} />
              ))}
            </View>
          ) : (
            <Message
              picture={ImageRegistry.notFound}
              text={translate('extendedWarrantySetting.noWarrantyHistory')}
            />
          )
        }
      </FetchedPage>
    </ScreenFrame>
  );
}

const SOURCES: Record<string, TextKey> = {
  [ADD_BY_SHARE_POST]: 'extendedWarrantySetting.addByShare',
  [ADD_BY_BUY_MORE]: 'extendedWarrantySetting.addByBuy',
  [ADD_BY_SOVELAN]: 'extendedWarrantySetting.addBySovelan',
};

/** Nothing for a text in which the year does not come first: it could be read as another day. */
const timeOf = (text: string) => (/^\d{4}-/.test(text) ? writeMoment(text.replace(' ', 'T')) : '');

function Entry({ entry: { value, source_type, timecreate } }: { entry: WarrantyHistoryEntry }) {
  const source = translate(SOURCES[source_type] ?? 'extendedWarrantySetting.undetermined');
  return (
    <MenuItem
      icon="calendar-plus"
      text={translate(
        equalVal(value, 1)
          ? 'extendedWarrantySetting.oneMonth'
          : 'extendedWarrantySetting.warrantyExtended',
        { num: value },
      )}
      numberOfLines={6}
      sub={`${source} - ${timeOf(timecreate)}`}
    />
  );
}

const useStyles = makeStyles((palette) => ({
  list: { borderRadius: radius.l, backgroundColor: palette.item },
}));

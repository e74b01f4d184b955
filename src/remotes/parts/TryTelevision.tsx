import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord, Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { codeOfList, televisionKeys } from '../keys';
import type { Layout } from '../layouts';
import { getDataRemote, getModelTV } from '../library';
import type { RemoteButtonMap, TvBrandEntry } from '../records';
import { sendKey } from '../sendKey';
import { saveTV } from '../storing';
import { useStoring } from '../useStoring';
import { Keyboard } from './Keyboard';

interface TryTelevisionProps {
  hub: DeviceRecord;
  brand: TvBrandEntry;
  layout: Layout;
  onAdd?: (remote: DeviceRecord) => void;
}

/** The models of a brand obey different codes: the person goes through them until his television does. */
export function TryTelevision({ hub, brand, layout, onAdd }: TryTelevisionProps) {
  const styles = useStyles();
  const [models, setModels] = useState<Id[] | null>(null);
  const [index, setIndex] = useState(0);
  const [keys, setKeys] = useState<RemoteButtonMap>({});
  const { save, step } = useStoring(onAdd);
  const model = models?.[index];

  useEffect(() => {
    getModelTV(brand.id)
      .then(({ data }) => setModels((data ?? []).map(({ id }) => id)))
      .catch(flashMessageShowError);
  }, [brand.id]);
  useEffect(() => {
    if (model === undefined) return;
    let isWanted = true;
    setKeys({});
    getDataRemote(model)
      .then(({ data }) => {
        if (isWanted) setKeys(televisionKeys(data ?? []));
      })
      .catch(flashMessageShowError);
    return () => {
      isWanted = false;
    };
  }, [model]);

  const count = models?.length ?? 0;
  const go = (by: number) => setIndex((index + by + count) % count);
  return (
    <ScreenFrame
      title={`${translate('tv')} ${brand.name}`}
      action={{
        text: translate('testIsOver'),
        disabled: model === undefined,
        loading: step !== 'open',
        onPress: () => {
          if (model !== undefined) void save(() => saveTV(hub, brand, model));
        },
      }}
    >
      <ScrollView contentContainerStyle={styles.page}>
        <TextView
          text={translate(models && count === 0 ? 'tv.noModel' : 'tv.testHint')}
          style={styles.hint}
        />
        {count > 0 ? (
          <View style={styles.models}>
            <BarButton
              icon="chevron-left"
              label={translate('tv.previousModel')}
              onPress={() => go(-1)}
            />
            <TextView
              aria-live="polite"
              text={translate('tv.model', { number: index + 1, count })}
              style={styles.model}
            />
            <BarButton
              icon="chevron-right"
              label={translate('tv.nextModel')}
              onPress={() => go(1)}
            />
          </View>
        ) : null}
        <Keyboard
          layout={layout}
          keys={keys}
          onPress={({ key }) => {
            const code = keys[key]?.key_value;
            if (code) sendKey(hub, codeOfList(code));
            else flashMessageShowWarning(translate('btnEmptyCmd'));
          }}
        />
      </ScrollView>
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, paddingBottom: space.xxxl, gap: space.l },
  hint: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
  models: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.m },
  model: { fontSize: fontSize.subtitle, fontWeight: fontWeight.bold, color: palette.textTitle },
}));

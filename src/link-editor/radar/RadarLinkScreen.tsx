import { ScrollView } from 'react-native';
import { useBusy } from '../../account/parts/useBusy';
import { flashMessageShowSuccess } from '../../app/flash';
import { useGoBack } from '../../app/navigation/useGoBack';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { ScreenFrame } from '../../components/ScreenFrame';
import { mayDelete } from '../../links/ask';
import type { RadarLink } from '../../links/records';
import { ListConnectCollection } from '../parts/ListConnectCollection';
import { textOfChannel, textOfRadar } from './RadarLinkEditor';
import { deleteRadarLink, type RadarLinkForm } from './radarLinks';

interface RadarLinkRoute {
  route: { params: { link: RadarLink; form: RadarLinkForm } };
}

/** What radars do with switches. The switches take no changes of it: it can only be deleted. */
export function RadarLinkScreen({ route: { params } }: RadarLinkRoute) {
  const { link, form } = params;
  const palette = useTheme();
  const goBack = useGoBack();
  const { isBusy, run } = useBusy();
  const remove = async () => {
    if (!(await mayDelete(link.name)) || !(await deleteRadarLink(link))) return;
    flashMessageShowSuccess(translate('deleteLinkSuccess'));
    goBack();
  };
  return (
    <ScreenFrame
      title={link.name}
      right={
        isBusy ? (
          <LoadingViewSmall />
        ) : (
          <BarButton
            icon="trash-can-outline"
            color={palette.red}
            label={translate('delete')}
            onPress={() => void run(remove)}
          />
        )
      }
    >
      <ScrollView contentContainerStyle={{ gap: space.m, padding: space.l }}>
        <ListConnectCollection title="link.radars" devices={form.radars} textOf={textOfRadar} />
        <ListConnectCollection
          title="link.switches"
          devices={form.channels}
          textOf={textOfChannel}
        />
      </ScrollView>
    </ScreenFrame>
  );
}

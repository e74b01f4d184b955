import { useState } from 'react';
import { View } from 'react-native';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { TOUCH } from '../../app/theme/tokens';
import { LoadingViewSmall } from '../../components/fetched/LoadingViewSmall';
import { BarButton } from '../../components/pages/BarButton';
import { EditorSection } from '../../components/rows/EditorSection';
import { MenuItem } from '../../components/rows/MenuItem';
import { useBusy } from '../../components/useBusy';
import { NoAnswer } from '../../device/ask';
import { handleAddDeviceToTeam } from '../joining';
import type { RfHubEntry } from '../rfTeams';

interface HubsToAddProps {
  teamId: Id;
  hubs: readonly RfHubEntry[];
  onAdd: () => Promise<void>;
}

/** The user's radio hubs that are not in a group yet. They join one after the other. */
export function HubsToAdd({ teamId, hubs, onAdd }: HubsToAddProps) {
  const palette = useTheme();
  const { run } = useBusy();
  const [joining, setJoining] = useState<RfHubEntry>();
  /** root id of the hub that did not answer */
  const [silent, setSilent] = useState<string>();
  if (hubs.length === 0) return null;
  const add = (hub: RfHubEntry) =>
    run(async () => {
      setJoining(hub);
      setSilent(undefined);
      try {
        if (await handleAddDeviceToTeam(teamId, hub)) await onAdd();
      } catch (error) {
        if (!(error instanceof NoAnswer)) throw error;
        setSilent(hub.id);
      } finally {
        setJoining(undefined);
      }
    });
  return (
    <EditorSection title={translate('RFcenter.hubsToAdd')}>
      {hubs.map((hub) => (
        <View key={hub.id} style={{ flexDirection: 'row', alignItems: 'center' }}>
          <MenuItem
            icon="access-point"
            text={hub.name}
            sub={
              silent === hub.id
                ? translate('deviceSilent', { nameDevice: hub.name })
                : `${hub.home_name} - ${hub.room_name}`
            }
            style={{ flex: 1, minHeight: 56 }}
          />
          {joining?.id === hub.id ? (
            <LoadingViewSmall style={{ width: TOUCH }} />
          ) : (
            <BarButton
              icon="plus"
              color={palette.main}
              label={translate('RFcenter.addHub', { name: hub.name })}
              onPress={() => add(hub)}
            />
          )}
        </View>
      ))}
    </EditorSection>
  );
}

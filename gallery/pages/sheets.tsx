import { useRef } from 'react';
import { View } from 'react-native';
import { flashMessageShowSuccess } from '../../src/app/messages/flash';
import { useTheme } from '../../src/app/theme/theme';
import { AppButton } from '../../src/components/buttons/AppButton';
import { AppActionSheet } from '../../src/components/sheets/AppActionSheet';
import type { SheetRecord } from '../../src/components/sheets/AppBottomSheet';
import { AppBottomSheetMenu } from '../../src/components/sheets/AppBottomSheetMenu';
import { AppBottomSheetSearchMenu } from '../../src/components/sheets/AppBottomSheetSearchMenu';
import { AppBottomSheetSelectSimple } from '../../src/components/sheets/AppBottomSheetSelectSimple';
import { AppBottomSheetTabs } from '../../src/components/sheets/AppBottomSheetTabs';
import type { SheetHandle } from '../../src/components/sheets/Sheet';
import { TextView } from '../../src/components/TextView';
import { Case } from '../Case';
import { Opener } from '../Opener';

export default function Sheets() {
  const palette = useTheme();
  const select = useRef<SheetRecord>({}).current;
  const actions = useRef<SheetHandle>(null);
  const menu = useRef<SheetHandle>(null);
  const houses = useRef<SheetHandle>(null);
  const tabs = useRef<SheetHandle>(null);
  const places = useRef<SheetHandle>(null);
  const say = (choice: number) => flashMessageShowSuccess(`Choice ${choice}`);
  return (
    <>
      <Case title="One sheet a button">
        <Opener text="AppBottomSheetSelectSimple" onPress={() => select.show?.()} />
        <Opener text="AppActionSheet" onPress={() => actions.current?.open()} />
        <Opener text="AppBottomSheetMenu" onPress={() => menu.current?.open()} />
        <Opener text="Menu with cards" onPress={() => houses.current?.open()} />
        <Opener text="AppBottomSheetTabs" onPress={() => tabs.current?.open()} />
        <Opener text="AppBottomSheetSearchMenu" onPress={() => places.current?.open()} />
      </Case>
      <AppBottomSheetSelectSimple
        refRBSheet={select}
        title="Action"
        note="It runs whenever somebody comes home."
        onSelectItem={say}
        items={[
          { text: 'Switch on', icon: { icon: 'lightbulb-on-outline' } },
          {
            text: 'Switch off',
            icon: { icon: 'lightbulb-off-outline' },
            sub: 'After five minutes',
          },
          { text: 'Remove the action', styleText: { color: palette.red } },
        ]}
      />
      <AppActionSheet
        ref={actions}
        title="The kitchen lamp"
        onSelect={say}
        cancelButtonIndex={3}
        options={[
          { text: 'Rename', icon: 'edit-2' },
          { text: 'Move to another room', icon: 'log-out' },
          { text: 'Delete', icon: 'trash-2', destructive: true },
          { text: 'Cancel' },
        ]}
      />
      <AppBottomSheetMenu
        ref={menu}
        title="Appearance"
        items={[
          { title: 'Light', icon: 'white-balance-sunny', isCurrent: true },
          { title: 'Dark', icon: 'weather-night' },
          { title: 'As the phone', subtitle: 'Changes with the time of day', icon: 'cellphone' },
        ]}
      />
      <AppBottomSheetTabs
        ref={tabs}
        title="Scene button"
        showTabs
        iconRight="cog-outline"
        iconRightLabel="Settings"
        views={[
          { id: 1, title: 'Button', renderContent: () => <TextView text="Choose a button." /> },
          {
            id: 2,
            title: 'Action',
            renderContent: () => (
              <View style={{ gap: 12 }}>
                <AppButton text="Switch on" />
                <AppButton text="Switch off" />
                <AppButton text="Dim" />
              </View>
            ),
          },
          { id: 3, title: 'Empty' },
        ]}
      />
      <AppBottomSheetSearchMenu
        ref={places}
        title="Place"
        selectedIndex={2}
        onClickItemListener={(_, index) => say(index)}
        items={'Hà Nội,Huế,Đà Nẵng,Nha Trang,Đà Lạt,Cần Thơ,Vinh,Hải Phòng,Hạ Long,Sa Pa'
          .split(',')
          .map((title) => ({ title, icon: 'map-marker-outline' }))}
      />
      <AppBottomSheetMenu
        ref={houses}
        title="Houses"
        onClickItemListener={(_, index) => say(index)}
        items={[
          { title: 'Manage the houses', icon: 'home-edit-outline', separateCardIndex: 0 },
          { title: 'Add a house', icon: 'plus', separateCardIndex: 1 },
          ...Array.from({ length: 12 }, (_, n) => ({
            title: `House ${n + 1}`,
            icon: 'home-outline',
          })),
        ]}
      />
    </>
  );
}

import { useState } from 'react';
import { View } from 'react-native';
import { useTheme } from '../../src/app/theme/theme';
import { CustomSwitch } from '../../src/components/buttons/CustomSwitch';
import { IconView } from '../../src/components/IconView';
import { GridView } from '../../src/components/lists/GridView';
import { NotifyBanner } from '../../src/components/notices/NotifyBanner';
import { ChoiceRow } from '../../src/components/rows/ChoiceRow';
import { createGroupMenuStyle } from '../../src/components/rows/createGroupMenuStyle';
import { ListSelect } from '../../src/components/rows/ListSelect';
import { MenuItem } from '../../src/components/rows/MenuItem';
import { RightActionIcon } from '../../src/components/rows/RightActionIcon';
import { TextView } from '../../src/components/TextView';
import { Case } from '../Case';

const rooms = [
  { id: 1, name: 'Kitchen' },
  { id: 2, name: 'Bedroom' },
  { id: 3, name: 'Garden' },
];

export default function Lists() {
  const palette = useTheme();
  const [isOn, setOn] = useState(true);
  const [chosen, setChosen] = useState([rooms[1] as (typeof rooms)[number]]);
  const group = [createGroupMenuStyle(palette), { marginHorizontal: 0, marginTop: 0 }];
  return (
    <>
      <Case title="MenuItem in createGroupMenuStyle">
        <View style={group}>
          <MenuItem
            icon="home-outline"
            text="Houses and rooms"
            onPress={() => {}}
            right={<RightActionIcon />}
          />
          <MenuItem
            icon="bell-outline"
            text="Notifications"
            sub="When a door opens or a device goes offline, also at night"
            right={<CustomSwitch aria-label="Notifications" value={isOn} onValueChange={setOn} />}
          />
          <MenuItem
            icon="history"
            text="Front door"
            sub="Opened by Lan"
            time="Today, 07:42"
            onPress={() => {}}
          />
          <MenuItem text="Version" right={<TextView text="1.0.0" />} />
        </View>
      </Case>
      <Case title="ChoiceRow">
        <View style={group}>
          {rooms.map(({ id, name }) => (
            <ChoiceRow
              key={id}
              role="radio"
              isChosen={id === (isOn ? 1 : 2)}
              text={name}
              sub="Garden street 12"
              onPress={() => setOn(!isOn)}
            >
              <IconView icon="door" />
            </ChoiceRow>
          ))}
        </View>
      </Case>
      <Case title="ListSelect, several">
        <View style={group}>
          <ListSelect
            multiple
            data={rooms}
            display="name"
            defaultData={chosen}
            onChange={setChosen}
          />
        </View>
      </Case>
      <Case title="NotifyBanner">
        <NotifyBanner
          icon="update"
          text="New software for three devices"
          isIconHide
          onPress={() => {}}
        />
      </Case>
      <Case title="GridView, five cells in three columns">
        <GridView
          data={['1', '2', '3', '4', '5']}
          numColumns={3}
          scrollEnabled={false}
          renderItemView={({ item }) => (
            <View
              style={{
                width: '100%',
                padding: 20,
                borderRadius: 12,
                alignItems: 'center',
                backgroundColor: palette.item,
              }}
            >
              <TextView text={item} />
            </View>
          )}
        />
      </Case>
    </>
  );
}

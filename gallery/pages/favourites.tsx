import { useState } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '../../src/app/store';
import { getAllDeviceByRoom } from '../../src/device/records/lookup';
import { CollectionSuggestItem } from '../../src/home/favourites/CollectionSuggestItem';
import { CollectionTile } from '../../src/home/favourites/CollectionTile';
import { ItemDeviceSuggest } from '../../src/home/favourites/ItemDeviceSuggest';
import { Case } from '../Case';

const scenes = ['Good night', 'Everybody leaves the house', 'Film evening', 'Breakfast'].map(
  (name, id) => ({ id, name, icon: id }),
);
const grid = { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } as const;
const cell = { width: 160 };

/** Shows the devices that `tiles.tsx` has stored. */
export default function Favourites() {
  const devices = useAppSelector(({ room }) => getAllDeviceByRoom(room.room));
  const [chosen, setChosen] = useState('2');
  return (
    <>
      {(['choose', 'sort'] as const).map((form) => (
        <Case key={form} title={`ItemDeviceSuggest: ${form}`}>
          <View style={grid}>
            {devices
              .filter((_, index) => index % 4 === 1)
              .map((device) => (
                <View key={device.id} style={cell}>
                  <ItemDeviceSuggest
                    device={device}
                    form={form}
                    isChosen={device.id === chosen}
                    onPress={setChosen}
                  />
                </View>
              ))}
          </View>
        </Case>
      ))}
      <Case title="Scenes: to run, to choose, to sort">
        <View style={grid}>
          {scenes.map((scene, index) => (
            <View key={scene.id} style={cell}>
              {index < 2 ? (
                <CollectionSuggestItem collection={scene} index={index} />
              ) : (
                <CollectionTile
                  collection={scene}
                  index={index}
                  {...(index === 2 && { isChosen: true, onPress: () => {} })}
                />
              )}
            </View>
          ))}
        </View>
      </Case>
    </>
  );
}

import { StyleSheet } from 'react-native';
import { isIpad, isIpadOrTablet } from '../../app/helpers/phone';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import type { Palette } from '../../app/theme/palette';

/** Sections of the home screen. */
export const CreateHomeStyle = (palette: Palette) =>
  StyleSheet.create({
    /** in place of an empty list */
    itemNull: {
      flexDirection: 'row',
      alignItems: 'center',
      height: isIpad ? 90 : 50,
      paddingHorizontal: 10,
      backgroundColor: palette.itemViewCollection,
    },
    viewDevice: { flex: 1, height: '100%', paddingBottom: WIDTH_SCREEN / (isIpad ? 6 : 3.5) },
  });

/** Boxes of rooms and of large device tiles. */
export const CreateStyleRoom = (palette: Palette) => {
  const side = WIDTH_SCREEN / (isIpadOrTablet() ? 6 : 4) - 17;
  return StyleSheet.create({
    viewRoom: { flex: 1, maxWidth: 0.43 * WIDTH_SCREEN },
    viewBig: {
      width: side,
      height: side,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: palette.item,
    },
  });
};

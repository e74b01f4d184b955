import { memo } from 'react';
import { ScrollView, type StyleProp, type TextStyle, View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { HEIGHT_SCREEN } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import type { IconViewProps } from '../IconView';
import { MenuItem } from '../MenuItem';
import { moderated, scaled } from '../scale';
import { TextView } from '../TextView';
import { AppBottomSheet, type SheetRecord } from './AppBottomSheet';
import { rowHeight, SheetCard, SheetTitle } from './SheetParts';

export interface SelectItem {
  text: string;
  sub?: string;
  icon?: IconViewProps;
  styleText?: StyleProp<TextStyle>;
}

interface AppBottomSheetSelectSimpleProps {
  refRBSheet: SheetRecord;
  title?: string;
  items: readonly SelectItem[];
  /** told of the position in `items` */
  onSelectItem?: (index: number) => void;
  note?: string;
  closeAfterSelect?: boolean;
  scrollEnabled?: boolean;
}

const HEADER = 48;
const PADDING = 16;
const HANDLE = 32;

/** The height of the sheet, and whether its rows need to scroll in it. */
export function selectSheetHeight(count: number, hasNote: boolean, row = rowHeight()) {
  const most = 0.6 * HEIGHT_SCREEN;
  const content = HEADER + count * row + (hasNote ? 30 : 0) + PADDING + HANDLE;
  return {
    height: Math.min(Math.max(content, 176), most),
    isScrolling: count * row > most - HEADER - PADDING - HANDLE,
  };
}

/** One choice out of a short list. */
export const AppBottomSheetSelectSimple = memo((props: AppBottomSheetSelectSimpleProps) => {
  const { refRBSheet, title, items, note, onSelectItem, closeAfterSelect = true } = props;
  const palette = useTheme();
  const isTablet = isIpadOrTablet();
  const { height, isScrolling } = selectSheetHeight(items.length, !!note);

  const select = (index: number) => {
    if (closeAfterSelect) refRBSheet.hind?.();
    onSelectItem?.(index);
  };
  const body = (
    <View style={{ paddingHorizontal: space.l }}>
      <SheetTitle text={title} />
      {note ? (
        <TextView
          text={note}
          style={{
            marginBottom: space.s,
            textAlign: 'center',
            fontSize: moderated(12),
            color: palette.textHind,
          }}
        />
      ) : null}
      <SheetCard>
        {items.map(({ text, sub, icon, styleText }, index) => (
          <MenuItem
            // biome-ignore lint/suspicious/noArrayIndexKey: known by its place
            key={index}
            iconSize={scaled(isTablet ? 18 : 22)}
            {...icon}
            text={text}
            sub={sub}
            onPress={() => select(index)}
            style={{ minHeight: rowHeight() }}
            styleTextContent={[{ fontSize: moderated(13) }, styleText]}
            styleSubContent={{ fontSize: moderated(12) }}
          />
        ))}
      </SheetCard>
    </View>
  );
  return (
    <AppBottomSheet
      refRBSheet={refRBSheet}
      height={height}
      label={title}
      body={
        isScrolling && props.scrollEnabled !== false ? (
          <ScrollView
            showsVerticalScrollIndicator={false}
            contentContainerStyle={{ paddingBottom: 10 }}
          >
            {body}
          </ScrollView>
        ) : (
          body
        )
      }
    />
  );
});

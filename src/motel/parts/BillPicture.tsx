import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { G, Line, Rect, Svg, Text } from 'react-native-svg';
import { flashMessageShowSuccess, flashMessageShowWarning } from '../../app/flash';
import type { RoomRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { within } from '../../app/waiting';
import { photoLibrary } from '../../platform/photoLibrary';
import { type BillSheet, daysOf, statusOf } from '../bills';
import { formatBillingMonth, periodText, sendDay } from '../days';
import { formatAmout, formatCurrencyVND } from '../money';
import { type MotelBill, roomExtraOf, tenantOf } from '../records';

interface BillPictureProps {
  /** when it is in the photo library, or could not be put there */
  onSaved: () => void;
  bill: MotelBill;
  sheet: BillSheet;
  total: number;
  room: RoomRecord;
}

const ALBUM = 'HoaDon';
const WIDTH = 400;
const SIDE = 24;
const LINE = 32;
const ink = '#15211B';
const pale = '#52605A';

/** Where the columns of numbers end. */
const columns = [205, 290, WIDTH - SIDE];
/** letters that fit in front of them */
const ROOM_FOR_NAME = 16;
const short = (name: string) =>
  name.length > ROOM_FOR_NAME ? `${name.slice(0, ROOM_FOR_NAME - 1)}…` : name;

/**
 * The bill as a picture that can be sent to the tenant: dark on white, whatever the theme. It is saved as soon as
 * it stands, and never seen on the screen.
 */
export function BillPicture({ onSaved, bill, sheet, total, room }: BillPictureProps) {
  const svg = useRef<Svg>(null);
  const handleDow = useEffectEvent(async () => {
    const drawing = new Promise<string>((drawn) => svg.current?.toDataURL(drawn, sharp));
    const png = await within(drawing, 5000, '');
    try {
      if (!png) throw new Error('Nothing was drawn');
      await photoLibrary.save(`data:image/png;base64,${png}`, ALBUM);
      flashMessageShowSuccess(translate('motel.downloadImages'));
    } catch {
      flashMessageShowWarning(translate('motel.accessLibrary'));
    }
    onSaved();
  });
  useEffect(() => void handleDow(), []);

  const tenant = tenantOf(roomExtraOf(room));
  const [, lastDay] = daysOf(bill);
  // Who has moved in since then does not pay it.
  const isHis = !lastDay || sendDay(tenant?.check_in_date) <= sendDay(lastDay);
  const lines = [
    ...sheet.rows.map(({ expense_name = '', num, amount }) => ({
      name: expense_name,
      num,
      amount,
    })),
    { name: translate('motel.electricRow'), num: sheet.atm_power, amount: sheet.rate },
  ];
  const height = 212 + lines.length * LINE;
  const sharp = { width: 3 * WIDTH, height: 3 * height };
  const text = (x: number, y: number, content: string, more: object = {}) => (
    <Text x={x} y={y} fontSize={14} fill={ink} {...more}>
      {content}
    </Text>
  );
  const numbers = (y: number, contents: string[], more?: object) =>
    contents.map((content, index) => (
      <G key={columns[index]}>
        {text(columns[index] ?? 0, y, content, { textAnchor: 'end', ...more })}
      </G>
    ));
  const rule = (y: number) => (
    <Line x1={SIDE} x2={WIDTH - SIDE} y1={y} y2={y} stroke="#D5DDD9" strokeWidth={1} />
  );
  const titles = (['motel.number', 'motel.price', 'motel.toMoney'] as const).map((key) =>
    translate(key),
  );
  return (
    <View aria-hidden style={styles.unseen}>
      <Svg ref={svg} width={WIDTH} height={height} viewBox={`0 0 ${WIDTH} ${height}`}>
        <Rect width={WIDTH} height={height} fill="#FFFFFF" />
        {text(SIDE, 44, room.name, { fontSize: 22, fontWeight: 'bold' })}
        {text(WIDTH - SIDE, 44, formatBillingMonth(bill.billing_month), {
          textAnchor: 'end',
          fontSize: 16,
        })}
        {text(SIDE, 70, (isHis && tenant?.name) || '')}
        {text(SIDE, 92, periodText(...daysOf(bill)), { fill: pale })}
        {text(SIDE, 124, translate('motel.cost'), { fill: pale, fontSize: 12 })}
        {numbers(124, titles, { fill: pale, fontSize: 12 })}
        {rule(134)}
        {lines.map(({ name, num, amount }, index) => {
          const y = 134 + index * LINE;
          const values = [
            formatAmout(num, { decimals: num % 1 ? 2 : 0 }),
            formatAmout(amount),
            formatAmout(num * amount),
          ];
          return (
            <G key={y}>
              {text(SIDE, y + 21, short(name))}
              {numbers(y + 21, values)}
              {rule(y + LINE)}
            </G>
          );
        })}
        {text(SIDE, height - 44, translate('motel.totalAmount'), { fontWeight: 'bold' })}
        {text(WIDTH - SIDE, height - 44, formatCurrencyVND(total), {
          textAnchor: 'end',
          fontSize: 20,
          fontWeight: 'bold',
        })}
        {text(SIDE, height - 20, translate(statusOf(bill)), { fill: pale })}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  unseen: { position: 'absolute', opacity: 0, pointerEvents: 'none' },
});

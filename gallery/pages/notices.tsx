import { View } from 'react-native';
import { setCountNotification } from '../../src/app/slices/notices';
import type { BannerItem } from '../../src/app/slices/setting';
import { appStore } from '../../src/app/store';
import { Carousel } from '../../src/components/pages/Carousel';
import { ADayView } from '../../src/home/calendar/ADayView';
import { MonthView } from '../../src/home/calendar/MonthView';
import { CalendarLine } from '../../src/home/motel/CalendarLine';
import { NoticeCard } from '../../src/home/notices/NoticeCard';
import { type NoticeKind, noticeKinds } from '../../src/home/notices/notices';
import {
  NotifyDeviceReceived,
  NotifyDeviceWarrantyExpired,
  NotifyReceivedThiefGroup,
} from '../../src/home/notices/strips';
import { Case } from '../Case';

const item = {
  type: '',
  value: 3,
  text: 'Version 2 shows your rooms on a plan.',
  action: 'on',
  hour: 18,
  minute: 5,
  deviceInfo: [{ name: 'Yard lamp' }],
} as BannerItem;
const kinds = Object.values(noticeKinds);
const card = (kind: NoticeKind) => <NoticeCard kind={kind} item={item} />;

appStore.dispatch(
  setCountNotification([
    { type: 'device_receive', value: 1 },
    { type: 'invite_join_thief_team', value: 2 },
    { type: 'devices_near_warranty_expiration', value: 5 },
  ]),
);

export default function Notices() {
  return (
    <>
      <Case title="Carousel">
        <Carousel data={kinds} renderPage={card} height={84} />
      </Case>
      <Case title="NoticeCard">
        <View style={{ gap: 8 }}>
          {kinds.map((kind) => (
            <View key={kind.title + kind.text(item)} style={{ height: 84 }}>
              {card(kind)}
            </View>
          ))}
        </View>
      </Case>
      <Case title="Notice strips">
        <View style={{ gap: 8 }}>
          <NotifyDeviceReceived />
          <NotifyReceivedThiefGroup />
          <NotifyDeviceWarrantyExpired />
        </View>
      </Case>
      <Case title="CalendarLine">
        <CalendarLine />
      </Case>
      <Case title="ADayView, MonthView">
        <ADayView date={new Date(2029, 1, 27)} />
        <MonthView onPressADay={() => {}} />
      </Case>
    </>
  );
}

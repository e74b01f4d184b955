import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  // houses
  houseManagement: 'ホームの管理',
  noHouse: 'ホームはまだありません。',
  addNewHome: 'ホームを追加',
  changerInfoHouse: 'ホームを編集',
  moveHouseSuccess: '別のホームに切り替えました。',
  movingIn: '「%{name}」に移動中...',
  hindHouseName: 'ホームの名前',
  hindHouseNameNew: '例：庭のある家',
  hindHouseAddress: '住所',
  hindHouseAddressNew: '市区町村、番地',
  nameHouseMaxText: '名前は50文字以内で入力してください。',
  addressHouseMaxText: '住所は80文字以内で入力してください。',
  'motel.defaultHouse': '自宅',
  'motel.motel': '賃貸住宅',
  'alarm.timezone': 'タイムゾーン',
  'alarm.selectTimezone': 'タイムゾーンを選択',
  titleSearchTimezone: '地域または時差で検索',
  region: '地域',
  'infoDevice.ownerHouse': '所有者',
  houseShareReceivedFrom: '共有元：',
  'house.change': '別のホームに切り替え',
  'house.options': '「%{name}」のオプション',
  'house.setDefault': 'デフォルトのホームにする',
  'house.delete': 'ホームを削除',
  'house.deleteQuestion':
    '「%{name}」を部屋、デバイス、オートメーションとともに削除しますか？元に戻せません。',
  'house.hasLocks': '先にこのホームのスマートロックを削除してください。',
  'house.leave': 'ホームから退出',
  'house.leaveQuestion':
    '「%{name}」から退出しますか？再び共有されるまで、デバイスは表示されなくなります。',

  // handing a house over
  changerPermission: '所有者の変更',
  acceptOwnership: 'ホームの引き継ぎ',
  rejectOwnership: 'ホームの受け取り拒否',
  cancelOwnership: 'ホームの譲渡の取り消し',
  ownershipTransferToUser: '譲渡先：',
  ownershipReceive: '受け取り待ち',

  // rooms
  roomManager: '部屋の管理',
  addRoom: '部屋を追加',
  editRoomNew: '部屋を並べ替え',
  roomName: '部屋の名前',
  hindRoomName: '例：リビング',
  roomNameMaxText: '名前は100文字以内で入力してください。',
  iconRoom: 'アイコン',
  colorRoom: '色',
  selectRoom: '部屋を選択',
  noRoom: 'このホームにはまだ部屋がありません。',
  'room.icon': 'アイコン %{number}',
  'room.color': '色 %{number}',
};

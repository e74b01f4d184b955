import type { en } from './en';

export const vi: typeof en = {
  'scene.edit': 'Sửa ngữ cảnh',
  'automation.edit': 'Sửa tự động hoá',
  'timerScene.add': 'Hẹn giờ mới',
  'timerScene.edit': 'Sửa hẹn giờ',
  'editor.askDelete': 'Bạn có muốn xoá “%{name}” không?',

  // steps
  'scene.steps': 'Việc sẽ làm',
  'scene.addStep': 'Thêm bước',
  'scene.addScene': 'Chạy ngữ cảnh',
  'scene.runs': 'Chạy',
  actionBlankText: 'Chọn thiết bị và việc chúng làm.',
  actionArrangement: 'Sắp xếp các bước',
  addDelay: 'Chờ',
  delay: 'Chờ',
  'pause.inSeconds': 'Số giây',
  'pause.minutes': '%{minutes} phút',
  'pause.seconds': '%{seconds} giây',
  enterDelayWarning: 'Vui lòng nhập từ 1 đến %{most} giây.',

  // why it cannot be saved
  'scene.noSteps': 'Vui lòng thêm một bước.',
  onlyPauses: 'Vui lòng chọn thiết bị: chỉ chờ thì không làm gì.',
  actionSelectNull: 'Vui lòng chọn việc cho từng thiết bị.',
  selectState: 'Chọn điều thiết bị báo',
  stateSelectNull: 'Vui lòng chọn trạng thái cho từng thiết bị.',
  removeDelayText: 'Vui lòng gộp các lần chờ liền nhau.',
  'automation.neverTrue':
    'Một thiết bị không thể có hai trạng thái cùng lúc. Vui lòng bỏ một trạng thái hoặc chọn “Bất kỳ”.',
  'automation.onlyWindow':
    'Chỉ khoảng thời gian thì không kích hoạt gì. Vui lòng thêm điều cần xảy ra.',
  'automation.noticeEmpty': 'Vui lòng nhập nội dung thông báo.',
  onlySelectDeviceLAN:
    'Gateway chỉ làm được việc này với thiết bị của nó, không có lần chờ và thời gian.',
  'zel.maxLanConditionZelR6': 'Gateway không thể chờ hai nút ngữ cảnh cùng lúc.',
  warringNameCollectionLAN: 'Tên này quá dài với gateway.',
  alertCollectionLanWifi:
    'Một số thiết bị này hoạt động không cần Internet. Tự động hoá này thì cần.',

  // conditions
  conditionCollection: 'Khi',
  conditionBlankText: 'Chọn điều cần xảy ra.',
  'automation.addCondition': 'Thêm điều kiện',
  'automation.whenTime': 'Theo giờ',
  'automation.onlyBetween': 'Chỉ trong một khoảng của ngày',
  'automation.everyDay': 'Hằng ngày',
  timePeriod: 'Chỉ trong khoảng',
  timeSelect: 'Khi',
  typeConditionText: 'Khi nào thì chạy?',
  typeAnd: 'Tất cả',
  typeOr: 'Bất kỳ',
  exampleTypeAnd: 'Cửa mở và trời đã tối',
  exampleTypeOr: 'Cửa trước mở hoặc cửa sau mở',

  // notice, place, look
  pushNotify: 'Thông báo',
  'automation.tellPeople': 'Gửi thông báo',
  'soundCollection.tone': 'Âm báo',
  'soundCollection.usual': 'Âm thông thường',
  contentNotify: 'Nội dung',
  'automation.keeper': 'Nơi chạy',
  'scene.icon': 'Biểu tượng',
  'scene.iconNumber': 'Biểu tượng %{number}',
  'scene.color': 'Màu',
  'scene.colorNumber': 'Màu %{number}',
  turnOffAllDeviceInRoom: 'Tắt %{room}',

  // choosing devices
  'picker.edit': 'Sửa: %{text}',
  'picker.isThere': 'Đã có: %{text}',
  'picker.nothing': 'Không có thiết bị nào của nhà này làm được việc này.',
  'picker.sceneButton': 'Chọn nút ngữ cảnh',
  'picker.car': 'Thiết bị trên ô tô',
  'picker.widget': 'Thiết bị của tiện ích',
};

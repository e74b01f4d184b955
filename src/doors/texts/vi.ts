export const vi = {
  'gate.txtRunningCmd': 'Nhấn “%{name}”',
  'door.errorTimeout': 'Hết thời gian chờ. Vui lòng thử lại.',
  'door.errorMaximum': 'Đã đủ số điều khiển. Hãy xoá bớt một điều khiển trước.',
  'door.errorNotFound': 'Không tìm thấy.',
  'door.errorFormatData': 'Cửa không hiểu lệnh này.',
  'door.errorNoPermission': 'Cửa từ chối thực hiện lệnh này.',
  'door.errorExisted': 'Điều khiển này đã được thêm trước đó.',
};

export const lo = {
  'label.code': 'ລະຫັດ QR',
  'label.deviceId': 'ລະຫັດອຸປະກອນ',
  'label.kind': 'ປະເພດອຸປະກອນ',
  'label.again': 'ສະແກນໃໝ່',
};

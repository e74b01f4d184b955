export const lo = {
  screenNotAvailable: 'ໜ້ານີ້ຍັງບໍ່ມີໃນແອັບລຸ້ນນີ້.',
  unread: 'ໃໝ່ %{num}',
};

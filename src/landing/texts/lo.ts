export const lo = {
  'landing.detail': 'ລາຍລະອຽດ',
};

export const lo = {
  // a campaign above a screen
  'popup.open': 'ເບິ່ງຂໍ້ສະເໜີ',
};

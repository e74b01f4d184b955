import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  login: 'ເຂົ້າສູ່ລະບົບ',
  loginTitle: 'ຍິນດີຕ້ອນຮັບກັບບ້ານ',
  login_please_enter_info: 'ກະລຸນາປ້ອນເບີໂທ ແລະ ລະຫັດຜ່ານ.',
  emailPlsInputText: 'ກະລຸນາປ້ອນອີເມວ ແລະ ລະຫັດຜ່ານ.',
  enterEmail: 'ທີ່ຢູ່ອີເມວ',
  savePassword: 'ບັນທຶກລະຫັດຜ່ານ',
  forgotPassword: 'ລືມລະຫັດຜ່ານ?',
  haveNotAnAccount: 'ຍັງບໍ່ມີບັນຊີບໍ?',
  registerNow: 'ລົງທະບຽນດຽວນີ້',
  switchAccount: 'ບັນຊີທີ່ບັນທຶກໄວ້',
  removeAccount: 'ລຶບບັນຊີທີ່ບັນທຶກໄວ້',
  notify_delete_door1: 'ທ່ານຕ້ອງການລຶບບໍ?',
  demo: 'ທົດລອງ',
  language: 'ພາສາ',
};

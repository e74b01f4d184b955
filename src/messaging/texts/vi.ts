import type { en } from './en';

export const vi: typeof en = {
  fromSystem: 'Tin mới',
  fromDevice: 'Hoạt động',
  filter: 'Chỉ hiển thị',
  notifyShare: 'Chia sẻ',
  notifyDelete: 'Đã xoá',
  notifyConfig: 'Cài đặt lại',
  notifyOther: 'Khác',
  noTitle: 'Không có tiêu đề',
  readNow: 'Đọc ngay',
  'notice.unread': 'chưa đọc',
  'notice.deviceNotHere': 'Thiết bị này không thuộc nhà đang hiển thị.',

  complainAboutAgent: 'Khiếu nại về đại lý',
  feedbackAboutTechnique: 'Góp ý về kỹ thuật',
  contributeSuggest: 'Đóng góp ý tưởng',
  feedbackOther: 'Góp ý khác',
  placeholderFeedback: 'Bạn muốn nói gì với chúng tôi?',
  selectImage: 'Thêm ảnh',
  noFeedbackInput: 'Vui lòng nhập nội dung góp ý.',
  notSelectProblem: 'Vui lòng chọn vấn đề bạn muốn góp ý.',
  sovelanThanks: 'Cảm ơn bạn đã góp ý. Chúng tôi đọc mọi ý kiến.',
  'message.removePicture': 'Bỏ ảnh %{num}',
};

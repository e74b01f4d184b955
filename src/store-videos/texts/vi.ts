export const vi = {
  'videos.cannotPlay': 'Không phát được video này.',
  'videos.ago.second': '%{count} giây trước',
  'videos.ago.minute': '%{count} phút trước',
  'videos.ago.hour': '%{count} giờ trước',
  'videos.ago.day': '%{count} ngày trước',
  'videos.ago.week': '%{count} tuần trước',
  'videos.ago.month': '%{count} tháng trước',
  'videos.ago.year': '%{count} năm trước',
};

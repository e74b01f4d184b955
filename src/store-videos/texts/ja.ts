export const ja = {
  'videos.cannotPlay': 'この動画は再生できません。',
  'videos.ago.second': '%{count}秒前',
  'videos.ago.minute': '%{count}分前',
  'videos.ago.hour': '%{count}時間前',
  'videos.ago.day': '%{count}日前',
  'videos.ago.week': '%{count}週間前',
  'videos.ago.month': '%{count}か月前',
  'videos.ago.year': '%{count}年前',
};

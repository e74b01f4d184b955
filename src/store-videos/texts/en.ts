export const en = {
  'videos.cannotPlay': 'This video cannot be played.',
  'videos.ago.second': '%{count} s ago',
  'videos.ago.minute': '%{count} min ago',
  'videos.ago.hour': '%{count} h ago',
  'videos.ago.day': '%{count} d ago',
  'videos.ago.week': '%{count} wk ago',
  'videos.ago.month': '%{count} mo ago',
  'videos.ago.year': '%{count} yr ago',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

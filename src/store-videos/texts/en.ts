export const en = {
  'videos.none': 'No videos here yet',
  'videos.end': 'These were all videos.',
  'videos.play': 'Play',
  'videos.pause': 'Pause',
  'videos.like': 'Like',
  'videos.unlike': 'Take back your like',
  'videos.likes': '%{num} likes',
  'videos.comments': 'Comments',
  'videos.product': 'See the product',
  'videos.share': 'Share the video',
  'videos.shared': 'Watch the video of %{shop}: %{link}',
  'videos.linkCopied': 'The video could not be shared from here. Its link is copied.',
  'videos.save': 'Save the video',
  'videos.saving': 'Saving the video',
  'videos.starting': 'Starting...',
  'videos.saved': 'The video is among your photos now.',
  'videos.saveFailed': 'The video could not be saved. Please try again.',
  'videos.offline': 'No internet',
  'videos.offlineText': 'Please check your connection before you save the video.',
  'videos.refused': 'Not allowed',
  'videos.refusedText': 'Please allow the app to save videos on your phone.',
  'videos.blocked': 'Not allowed',
  'videos.blockedText': 'The phone does not ask again. You can allow it in Settings > Permissions.',
  'videos.blockedIos': 'You can allow it in Settings > Privacy > Photos.',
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

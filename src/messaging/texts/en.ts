export const en = {
  fromSystem: 'News',
  fromDevice: 'Activity',
  filter: 'Show only',
  notifyShare: 'Shared',
  notifyDelete: 'Deleted',
  notifyConfig: 'Set up again',
  notifyOther: 'Everything else',
  noTitle: 'No title',
  readNow: 'Read now',
  'notice.unread': 'unread',
  'notice.deviceNotHere': 'This device is not in the house that is shown.',

  complainAboutAgent: 'A complaint about a dealer',
  feedbackAboutTechnique: 'Something does not work',
  contributeSuggest: 'An idea',
  feedbackOther: 'Something else',
  placeholderFeedback: 'What would you like to tell us?',
  selectImage: 'Add a picture',
  noFeedbackInput: 'Please write what it is about.',
  notSelectProblem: 'Please choose what your message is about.',
  sovelanThanks: 'Thank you for your message. We read every one.',
  'message.removePicture': 'Remove picture %{num}',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

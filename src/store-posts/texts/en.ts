export const en = {
  // articles of the store, which pay for being shared
  'post.all': 'Articles to share',
  'post.guide': 'How to share an article',
  'post.oneSpin': 'Get 1 spin',
  'post.spins': 'Get %{num} spins',
  'post.coins': 'Get coins',
  'post.voucher': 'Get a voucher',
  'post.shared': 'Shared',
  'post.title': 'Article',
  'post.youShared': 'You have shared this article!',
  'post.share': 'Share on Facebook',
  'post.related': 'Related products',
  'post.copied': 'The text is copied.',
  'post.noSheet': 'The choice of apps could not be opened. Please try again.',

  // devices whose warranty can be extended
  extendedWarranty: 'Extend a warranty',
  'extendedWarrantySetting.noDeviceCanExtendedWarranty':
    'None of your devices needs a longer warranty now.',
  'extendedWarrantySetting.warrantyInformation': 'Warranty',
  'extendedWarrantySetting.dayExpired': 'Until %{date}',
  'extendedWarrantySetting.oneDayLeft': '1 day left',
  'extendedWarrantySetting.dayLeft': '%{num} days left',
  'extendedWarrantySetting.extended': 'Extend',
  'extendedWarrantySetting.waittingApprove': 'Waiting for approval',

  // how a warranty became longer
  'extendedWarrantySetting.historyWarranty': 'Warranty of “%{name}”',
  'extendedWarrantySetting.noWarrantyHistory': 'This warranty has not been extended yet.',
  'extendedWarrantySetting.oneMonth': 'Extended: +1 month',
  'extendedWarrantySetting.warrantyExtended': 'Extended: +%{num} months',
  'extendedWarrantySetting.addByShare': 'For a shared post',
  'extendedWarrantySetting.addByBuy': 'Bought',
  'extendedWarrantySetting.addBySovelan': 'A gift from Sovelan',
  'extendedWarrantySetting.undetermined': 'Other',

  // posts that bring gifts
  'extendedWarrantySetting.sharePost': 'Share a post',
  'extendedWarrantySetting.instructionsGift':
    'Share a post with your friends, and choose a gift for it.',
  'extendedWarrantySetting.noPost': 'There is no post to share now.',
  'extendedWarrantySetting.shared': 'Shared',
  'extendedWarrantySetting.gift': 'Gift: %{gifts}',
  'extendedWarrantySetting.timeEvent': '%{from} – %{to}',
  'extendedWarrantySetting.oneExtendedDeviceWarranty': '1 more month of warranty',
  'extendedWarrantySetting.extendedDeviceWarranty': '%{num} more months of warranty',
  'extendedWarrantySetting.oneAddRtspCameraConfig': '1 more network camera',
  'extendedWarrantySetting.addRtspCameraConfig': '%{num} more network cameras',
  'extendedWarrantySetting.oneAddSdoorShare': '1 more share of a roller door',
  'extendedWarrantySetting.addSdoorShare': '%{num} more shares of a roller door',
  'extendedWarrantySetting.forDevice': 'For “%{name}”',
  'extendedWarrantySetting.forDoor': 'For a door that you choose',
  'extendedWarrantySetting.forAccount': 'For your account',

  // sharing one of them
  'extendedWarrantySetting.selectGift': 'Choose your gift',
  'extendedWarrantySetting.selectSdoor': 'For which door?',
  'extendedWarrantySetting.notSelectedGift': 'Please choose a gift first.',
  'extendedWarrantySetting.notSelectedSdoor': 'Please choose a door first.',
  'extendedWarrantySetting.notOwnSdoor': 'You have no roller door of your own.',
  'extendedWarrantySetting.linkTitle': 'Link of what you have shared',
  'extendedWarrantySetting.linkHint':
    'Share the post, copy its link where it has appeared, and paste it here.',
  'extendedWarrantySetting.addLink': 'Get the gift',
  'extendedWarrantySetting.isLinkEmpty': 'Please paste the link first.',
  'extendedWarrantySetting.shareSuccess': 'Thank you for sharing! Your gift waits for approval.',

  // an event
  'event.pictures': 'Pictures and text of the post',
  'event.code': 'Your code in the draw',
  'event.noCode': 'Share to get your code',
  'event.copied': 'The text is copied.',
  'event.notShared': 'Not shared. Please try again.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

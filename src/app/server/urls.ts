import { phoneInfo } from '../../platform/phoneInfo';
import { FlagBaseUrl } from '../flags';
import { isIos } from '../helpers/phone';
import { getUrlWithParams } from '../helpers/values';
import { settings } from '../settings';

const { services, links } = settings;

/** The API address in use. It changes when the main address fails, so it is asked for at every request. */
export const getBaseUrl = (): string => FlagBaseUrl.list[FlagBaseUrl.index] ?? '';
export const getBaseApi = () => `${getBaseUrl()}v3/`;
export const baseApiStore = () => services.apiStore;

/** The maker's other services. */
export class LinkApiNew {
  static readonly baseUrl = getBaseUrl();
  static readonly baseUrl_daily = services.baseUrl_daily;
  static readonly baseQLSX = services.baseQLSX;
  static readonly baseManagerSovelan = services.baseManagerSovelan;
  static readonly domainUploadFile = services.domainUploadFile;
  static readonly sovelanStore = services.sovelanStore;
  static readonly domainCommon = services.domainCommon;
  static readonly domainCTV = services.domainCTV;
  static readonly domainOTP = services.domainOTP;
  static readonly domainUploadFileNew = services.domainUploadFileNew;
  static readonly baseApiPro = services.baseApiPro;
  static readonly domainReportAction = services.domainReportAction;
  static readonly domainSovelanCoin = services.domainSovelanCoin;
  static readonly domainChatStore = services.domainChatStore;
  static readonly domainSuggest = services.domainSuggest;
  static readonly domainAIChat = services.domainAIChat;
  static readonly domainAIChatTest = services.domainAIChat;
  static readonly domainStoreVideo = services.domainStoreVideo;
  static readonly domainUploadFileAWS = services.domainUploadFileAWS;
}

export const URL_APP_ANDROID = links.appAndroid;
export const URL_APP_IOS = links.appIos;
export const WEBSITE_COMPANY_LINK = links.company;
/** a product's page on the shop's site begins with it, a video's page with the next one */
export const DomainStore = `https://${settings.shopSite}/detail/`;
export const DomainStoreVideo = `https://${settings.shopSite}/video/`;
export const linkDeviceLinking = `https://${settings.shopSite}/device-linking`;
export const urlSovelanGroup = links.community;
export const urlGameWidthRewards = links.luckyDraw;
export const urlLinkAtmWithSwitch = `${services.baseApiPro}webDeeplink/chedo2congto.php`;
export const urlPrivacy = links.privacy;
export const urlCaptcha = links.captcha;
export const siteKey = settings.captchaSiteKey;
export const TOKEN_EVERY_AGENT = settings.tokenEveryAgent;
export const DefaultTokenQLSX = settings.tokenFactory;

export const isAppPro = () => phoneInfo.appId === settings.proBundleId;
/** The main brand's build; others leave out the store and some ways to prove a phone number. */
export const isSovelanApp = () => settings.isBrandBuild;

type Base = () => string;

/** One builder a path. */
function at<const Paths extends Record<string, string>>(base: Base, paths: Paths) {
  const builders = Object.entries(paths).map(([name, path]) => [name, () => base() + path]);
  return Object.fromEntries(builders) as { [Name in keyof Paths]: () => string };
}

/** Paths with the names of the values that the builder takes, in their order, into the query. */
function asking<const Paths extends Record<string, readonly [path: string, ...names: string[]]>>(
  base: Base,
  paths: Paths,
) {
  const builders = Object.entries(paths).map(([member, [path, ...names]]) => [
    member,
    (...values: (string | number)[]) =>
      getUrlWithParams(
        base() + path,
        Object.fromEntries(names.map((name, index) => [name, values[index]])),
      ),
  ]);
  return Object.fromEntries(builders) as {
    [Member in keyof Paths]: Paths[Member] extends readonly [string, ...infer Names]
      ? (...values: { [Index in keyof Names]: string | number }) => string
      : never;
  };
}

const account = {
  ...at(getBaseApi, {
    blockUser: 'User/blockUser',
    checkShowCaptcha: 'User/checkShowCaptcha',
    urlActiveEmail: 'User/activeEmail',
    urlChangePass: 'User/changePassword',
    urlChangePassByPhone: 'User/changePasswordByPhone',
    urlCheckPass: 'User/checkPassword',
    urlGetListInfoUser: 'User/getListInfoUser',
    urlGetOtpViaEmail: 'User/getOtpViaEmail',
    urlGetProfileByPhone: 'User/getProfileByPhone',
    urlGetProfileByToken: 'User/getProfileByToken',
    urlLogin: 'User/login',
    urlLoginHistory: 'User/getLoginHistory',
    urlOtherHistory: 'User/getOtherHistory',
    urlRegister: 'User/register',
    urlReportInfoLogin: 'User/reportInfoLogin',
    urlUpdateProfile: 'User/updateProfile',
    urlUploadImage: 'User/uploadImage',
  }),
  ...asking(getBaseApi, {
    urlGetProfileByEmail: ['User/getProfileByEmail', 'email', 'app_role'],
    urlGetProfileByPhoneV2: ['User/getProfileByPhoneV2', 'phone', 'app_role'],
  }),
  ...at(() => LinkApiNew.domainOTP, {
    urlGetOTPEncrypt: 'Otp/getOtp',
    urlReConfirmOTP: 'Otp/confirmOtp',
    urlResendOTP: 'Otp/resendOtp',
  }),
};

const houses = {
  ...at(getBaseApi, {
    initHomeSovelanMerger: 'home/initHome',
    urlInitApp: 'home/initApp',
    urlAcceptHouse: 'home/acceptHouse',
    urlAcceptOwnershipHouse: 'home/acceptOwnership',
    urlAddHome: 'home/addHome',
    urlCancelOwnershipHouse: 'home/cancelOwnership',
    urlChangeHouseOwnership: 'home/changeOwnership',
    urlCheckHouseHasRivo: 'home/checkHasLock',
    urlDeleteHome: 'home/deleteHome',
    urlDeleteHomeShared: 'home/deleteHomeShared',
    urlDenyHouse: 'home/denyHouse',
    urlGetListReceivedTransferHouse: 'home/getListReceivedTransfer',
    urlGetListTransferHouse: 'home/getListTransfer',
    urlRejectOwnershipHouse: 'home/rejectOwnership',
    urlSetHomeDefault: 'home/setDefault',
    urlSetupHostelConfig: 'home/setupHostelConfig',
    urlShareHome: 'home/shareHome',
    urlUpdateHome: 'home/updateHome',
  }),
  ...asking(getBaseApi, {
    urlGetListHome: ['home/getListHome', 'token_id', 'home_id'],
    urlGetListHomeNotActive: ['home/getListNotActive', 'token_id'],
    urlGetListHomeReceived: ['home/getListReceived', 'token_id'],
    urlListHouseReceived: ['home/getListHouseReceived', 'token_id'],
    urlListHouseShared: ['home/getListShared', 'token_id'],
  }),
};

const rooms = {
  ...at(getBaseApi, {
    urlAcceptRoom: 'Room/acceptRoom',
    urlAddCameraToRoom: 'Room/addCamera',
    urlAddDeviceToRoom: 'Room/addDevice',
    urlAddRoom: 'Room/addRoom',
    urlAddRoomTenant: 'Room/addTenant',
    urlDeleteCameraFromRoom: 'Room/deleteCamera',
    urlDeleteRoom: 'Room/deleteRoom',
    urlDeleteRoomShared: 'Room/deleteRoomShared',
    urlDenyRoom: 'Room/denyRoom',
    urlGetBillMonth: 'Room/getBillMonth',
    urlGetListExpenseTypes: 'Room/getListExpenseTypes',
    urlGetListRoomTenant: 'Room/getListTenant',
    urlSetRoomATM: 'Room/setMeter',
    urlShareRoom: 'Room/shareRoom',
    urlSortDevice: 'Room/sortDevice',
    urlSortRoom: 'Room/sortRoom',
    urlUpdateBillMonth: 'Room/updateBillMonth',
    urlUpdateRoom: 'Room/updateRoom',
    urlUpdateRoomTenant: 'Room/updateTenant',
    urlUpdateTenantPayment: 'Room/updateTenantPayment',
  }),
  ...asking(getBaseApi, {
    urlGetListRoomReceived: ['Room/getListReceived', 'token_id'],
    urlGetListRoomShared: ['Room/getListShared', 'token_id'],
  }),
};

const devices = {
  ...at(getBaseApi, {
    changeNotifyDevice: 'Device/changeNotify',
    getDataChart: 'Device/getDataChart',
    getDeviceOfRoot: 'Device/getDeviceOfRoot',
    getListDeviceOfDefaultUser: 'Device/getListDeviceOfDefaultUser',
    getListDeviceOfDefaultUserByType: 'Device/getListDeviceOfDefaultUserByType',
    getMultiDeviceInfo: 'Device/getMultiDeviceInfo',
    /** the caller adds the query */
    registerDevice: 'Device/register',
    parsePhoneNumberFromUSSD: 'Device/parsePhoneNumberFromUSSD',
    removeUserDefaultOfDeviceRoot: 'Device/removeUserDefault',
    setHeaderDevice: 'Device/setHeaderDevice',
    setHeaderDeviceStatus: 'Device/setHeaderDeviceStatus',
    updateDataExtra: 'Device/updateDataExtra',
    updateThswifi: 'Device/updateWifiSensor',
    urlAddMetaData: 'Device/addMeta',
    urlAssignUserIdForSensor: 'Device/assignUserForSensor',
    urlDeleteMeta: 'Device/deleteMeta',
    urlDeleteMultiDevice: 'Device/deleteMultiDevice',
    urlDeleteMultiRoot: 'Device/deleteMultiRoot',
    urlDeviceActionHistory: 'Device/getActionHistory',
    urlGetAdvancedFeature: 'Device/getAdvancedFeature',
    urlGetMeta: 'Device/getMeta',
    urlGetSuggestDeviceOfHome: 'Device/getSuggestOfHome',
    urlResetTimeActive: 'Device/resetTimeActive',
    urlUpdateBlindWifi: 'Device/updateBlindWifi',
    urlUpdateDataExtra: 'Device/updateDataExtra',
    urlUpdateDeviceRoot: 'Device/updateDeviceRoot',
    urlUpdateGate: 'Device/updateGate',
    urlUpdateInfoSim: 'Device/updateInfoSim',
    urlUpdateSensorRoot: 'Device/updateSensorRoot',
  }),
  ...asking(getBaseApi, {
    urlCheckLinkSensor: ['Device/checkLinkSensor', 'mac'],
    urlGetDeviceByRoot: ['Device/getDeviceByRoot', 'root_id'],
    urlGetInfoByRootID: ['Device/getInfoByRootId', 'root_id'],
    urlListVersion: ['Device/getListVersion', 'token_id'],
    urlSwitchHistory: ['Device/getSwitchHistory', 'token_id', 'device_id'],
  }),
  /** the firmware catalogue, and a firmware file as bytes */
  ...at(getBaseApi, {
    urlFW: 'Firmware/getList',
    readFileBin: 'Firmware/readFile',
  }),
};

const sharing = {
  ...at(getBaseApi, {
    changeDeviceOwnership: 'Device/changeOwnership',
    urlAcceptMultiDevice: 'Device/acceptMultiDevice',
    urlAcceptShareDevice: 'Device/acceptShareDevice',
    urlAddArrayTimeLimit: 'Device/addArrayTimeLimit',
    urlAddUserToTimeLimit: 'Device/addUserToTimeLimit',
    urlDeleteTimeLimit: 'Device/deleteTimeLimit',
    urlDenyMultiDevice: 'Device/denyMultiDevice',
    urlListDeviceReceived: 'Device/getListReceived',
    urlListDeviceShared: 'Device/getListShared',
    urlListUserHasDevice: 'Device/getListUserHasDevice',
    urlShareDevice: 'Device/shareDevice',
    urlShareDeviceByQrCode: 'Device/shareDeviceByQrCode',
    urlShareDeviceTimeLimit: 'Device/shareDeviceTimeLimit',
    urlShareMultiDevice: 'Device/shareMultiDevice',
    urlUpdateSharePermission: 'Device/updateUserDevicePermission',
    urlUpdateTimeLimit: 'Device/updateTimeLimit',
  }),
  ...asking(getBaseApi, {
    urlListDevicePendingReceived: ['Device/getListPendingReceived', 'token_id'],
  }),
};

const automations = {
  ...at(getBaseApi, {
    getCollectionStair: 'Collection/getStair',
    linkStairSwitch: 'Collection/linkStairSwitch',
    sortCollectionPress: 'Collection/sortGroupAction',
    urlAddAutoCollection: 'Collection/addAuto',
    urlAddGroupAction: 'Collection/addGroupAction',
    urlDeleteAutoCollection: 'Collection/deleteAuto',
    urlDeleteGroupAction: 'Collection/deleteGroupAction',
    urlListAutoCollection: 'Collection/getListAuto',
    urlSetGroupActionSuggest: 'Collection/setGroupActionSuggest',
    urlUpdateAutoCollection: 'Collection/updateAuto',
    urlUpdateGroupAction: 'Collection/updateGroupAction',
  }),
  ...asking(getBaseApi, {
    getListCollectionZel: ['Collection/getListSceneButton', 'token_id', 'home_id'],
    urlGetGroupAction: ['Collection/getListGroupAction', 'token_id', 'home_id'],
    urlListGroupActionSuggest: ['Collection/getListGroupActionSuggest', 'token_id', 'home_id'],
  }),
};

const alarms = at(getBaseApi, {
  addAlarmSecurityDoor: 'Alarm/addSecurityDoor',
  deleteAlarmSecurityDoor: 'Alarm/deleteSecurityDoor',
  getAlarmSecurityDoor: 'Alarm/getSecurityDoor',
  updateAlarmSecurityDoor: 'Alarm/updateSecurityDoor',
  urlActiveAlarm: 'Alarm/activeAlarm',
  urlAddAlarm: 'Alarm/addAlarm',
  urlAddTimerLoop: 'Alarm/addTimerLoop',
  urlDeActiveAlarm: 'Alarm/deactiveAlarm',
  urlDeleteAlarm: 'Alarm/deleteAlarm',
  urlDeleteMultiAlarm: 'Alarm/deleteMultiAlarm',
  urlDeleteTimerLoop: 'Alarm/deleteTimerLoop',
  urlDeleteTimeWarningCloseDoor: 'Alarm/deleteTimeWarningCloseDoor',
  urlGetTimeWarningCloseDoor: 'Alarm/getTimeWarningCloseDoor',
  urlListAlarmOfDevice: 'Alarm/getListAlarm',
  urlListTimerLoop: 'Alarm/getListTimerLoop',
  urlSetTimeWarningCloseDoor: 'Alarm/setTimeWarningCloseDoor',
  urlUpdateAlarm: 'Alarm/updateAlarm',
  urlUpdateTimerLoop: 'Alarm/updateTimerLoop',
});

const lighting = at(getBaseApi, {
  urlActionListTopicDled: 'Dled/addTopic',
  urlAddMultiTopicDled: 'Dled/addMultiTopic',
  urlChangeDeviceOfTheme: 'Dled/changeDeviceOfTheme',
  urlDeleteTopicDled: 'Dled/deleteTopic',
  urlGetListTopicDled: 'Dled/getListTopic',
  urlUpdateIndexDled: 'Dled/updateIndex',
  urlUpdateListTopicDled: 'Dled/updateTopic',
  urlUpdateSuggestListTopicDled: 'Dled/updateSuggestTopic',
  // remote controls that are linked to a device
  urlCheckRemoteControlExist: 'Device/linkRemoteDevice',
  urlDeleteRemoteControl: 'Device/deleteRemoteDevice',
  urlDeleteRemoteDevice: 'Device/deleteRemoteDevice',
  urlGetListDeviceRemote: 'Device/getListDeviceRemote',
  urlGetListRemoteControl: 'Device/getListRemoteDevice',
  urlGetListRemoteDevice: 'Device/getListRemoteDevice',
  urlLinkRemoteDevice: 'Device/linkRemoteDevice',
  urlRenameRemoteControl: 'Device/updateRemoteName',
  urlUpdateRemoteName: 'Device/updateRemoteName',
});

const remotes = {
  ...at(getBaseApi, {
    urlAddBtnIR: 'Remote/addButton',
    urlAddMultiBtnIR: 'Remote/addMultiButton',
    urlAddTimeLimitAC: 'Remote/addTimeLimitAC',
    urlGetListTimeAcLimit: 'Remote/getListTimeLimitAC',
    urlListBrandAC: 'Remote/getListBrandAC',
    urlListBrandTV: 'Remote/getListBrandTV',
    urlRequestAddNewAcRemote: 'Remote/requestNewAC',
    urlSetTempTimeLimit: 'Remote/setTempLimitAC',
    urlUpdateBtnIR: 'Remote/updateButton',
    urlUpdateDeviceAC: 'Remote/updateDeviceAC',
    urlUpdateMultiBtnIR: 'Remote/updateMultiButton',
    urlUpdateTimeAcLimit: 'Remote/updateTimeLimitAC',
  }),
  ...asking(getBaseApi, {
    urlDataRemoteTV: ['Remote/getDataTV', 'model_id'],
    urlListImg: ['Remote/getListImage', 'folder'],
    urlListModelTV: ['Remote/getListModelTV', 'brand_id'],
  }),
};

const cameras = at(getBaseApi, {
  urlAddCameraToDevice: 'Camera/addToDevice',
  urlDeleteCameraFromDevice: 'Camera/deleteFromDevice',
  urlGetListCamRTSP: 'Camera/getListStream',
  urlGetMultiStateCamera: 'Camera/getMultiState',
  urlGetStateCamera: 'Camera/getState',
  urlUpdateInfoCamera: 'Camera/updateInfo',
});

const locks = {
  ...at(getBaseApi, {
    addArrayDataUnLock: 'Lock/addMultiUnlock',
    addDataUnLock: 'Lock/addUnlock',
    deleteArrData: 'Lock/deleteMultiUnlock',
    requestControlSlock: 'Lock/requestControl',
    urlHasLockAccount: 'Lock/hasCloudAccount',
  }),
  ...asking(getBaseApi, {
    getDataUnlock: ['Lock/getListUnlock', 'token_id', 'device_id'],
    urlLockHistory: ['Lock/getHistory', 'token_id', 'device_id'],
  }),
};

const energy = at(getBaseApi, {
  getDataCompareEnergy: 'Electric/getCompareEnergy',
  getDataDeviceSaveEnergy: 'Electric/getDeviceSaveEnergy',
  getDataElectricHourChart: 'Electric/getHourChart',
  getDataSuggestTimeTurnOnDevice: 'Electric/getSuggestTimeTurnOn',
  setElectricCostLimit: 'Electric/setCostLimit',
  urlAddElectricityRate: 'Electric/addRate',
  urlDeleteHistoryATM: 'Electric/deleteHistory',
  urlGetDataElectricity: 'Electric/getRate',
  urlGetElectric: 'Electric/getElectric',
  urlGetInfoConfigATM: 'Electric/getConfig',
  urlGetInfoPowerCurrenMonth: 'Electric/getPowerCurrentMonth',
  urlLockOnAppATM: 'Electric/lockOnApp',
  urlUpdateATM: 'Electric/updateConfig',
});

/** anti-theft groups, and the groups and children of RF hubs */
const security = {
  ...at(getBaseApi, {
    urlAddAlarmThief: 'Thief/addAlarm',
    urlCreateTeam: 'Thief/createTeam',
    urlDeleteAlarmThief: 'Thief/deleteAlarm',
    urlDeleteOrLeaveTeam: 'Thief/deleteOrLeaveTeam',
    urlGetListAlarmThief: 'Thief/getListAlarm',
    urlJoinTeam: 'Thief/joinTeam',
    urlSendInviteJoinTeam: 'Thief/inviteJoinTeam',
    urlUpdateAlarmThief: 'Thief/updateAlarm',
    urlUpdateTeam: 'Thief/updateTeam',
    urlUpdateTeamFull: 'Thief/updateTeamFull',
    urlAcceptJoinTeamRF: 'RfCenter/acceptJoinTeam',
    urlAddRfToTeamRF: 'RfCenter/addDeviceToTeam',
    urlCreateRfCenterTeam: 'RfCenter/createTeam',
    urlDeleteDeviceInTeamRF: 'RfCenter/deleteDeviceInTeam',
    urlDeleteTeamRF: 'RfCenter/deleteTeam',
    urlDenyJoinTeamRF: 'RfCenter/denyJoinTeam',
    urlGetListChildDoorBellOfRfHub: 'RfCenter/getListDoorBell',
    urlGetListChildOfRF: 'RfCenter/getListChild',
    urlGetListHsrfOfDoorBell: 'RfCenter/getListHubOfDoorBell',
    urlInviteToRfCenterTeam: 'RfCenter/inviteJoinTeam',
    urlRemoveMemberTeamRF: 'RfCenter/removeMember',
    urlRenameRfGroup: 'RfCenter/renameTeam',
  }),
  ...asking(getBaseApi, {
    urlGetInvitedJoinTeam: ['Thief/getListInvite', 'token_id'],
    urlGetTeam: ['Thief/getTeam', 'token_id'],
    urlGetDetailTeamRF: ['RfCenter/getDetailTeam', 'token_id', 'team_id'],
    urlGetInviteToTeamRF: ['RfCenter/getListInvite', 'token_id'],
    urlGetListHsrfDevice: ['RfCenter/getListHub', 'token_id'],
    urlGetListTeamRF: ['RfCenter/getListTeam', 'token_id'],
    urlGetListUserOfTeamRF: ['RfCenter/getListMember', 'token_id', 'team_id'],
  }),
};

const notices = {
  ...at(getBaseApi, {
    ignoreReadNotify: 'Notify/ignoreRead',
    readOneNotify: 'Notify/readOne',
    urlAddFeedback: 'Notify/addFeedback',
    urlListNotify: 'Notify/getList',
    urlReadNotify: 'Notify/readAll',
  }),
  ...asking(getBaseApi, {
    urlGetDetailNotify: ['Notify/getDetail', 'id'],
    urlGetListHowToUse: ['HowToUse/getList', 'type'],
    urlGetListHowToUseByID: ['HowToUse/getListById', 'token_id', 'id'],
  }),
};

/** banners, suggestions and reports of the home screen */
const home = {
  ...at(getBaseApi, {
    urlCloseBanner: 'Banner/closeBanner',
    urlGetListHeaderPicture: 'Banner/getListHeaderPicture',
    urlPressBanner: 'Banner/pressBanner',
  }),
  ...asking(getBaseApi, {
    urlGetListBanner: ['Banner/getList', 'user_id'],
  }),
  ...at(() => LinkApiNew.domainSuggest, {
    urlAddUserClickSuggest: 'suggest/add_user_click',
  }),
  ...asking(() => LinkApiNew.domainSuggest, {
    urlGetListSuggest: ['suggest/get_list', 'root_type', 'type', 'language', 'user_id', 'root_id'],
  }),
  ...at(() => LinkApiNew.domainReportAction, {
    urlUserReportAction: 'report/user_action',
  }),
};

const store = {
  ...at(baseApiStore, {
    getAllProductListStore: 'product/get_all',
    getBannerGroupStore: 'banner/get_group',
    getBannerSingleStore: 'banner/get_single',
    getProductLaunchStore: 'product/get_launch',
    getSellWellStore: 'product/get_sell_well',
    listProductHeaderStore: 'product/get_header',
    urlAddCodeEvent: 'event/add_code',
    urlAddRateProduct: 'review/add',
    urlAddToCart: 'cart/add',
    urlCancelOrder: 'order/cancel',
    urlClickBannerStore: 'banner/click',
    urlCreateOrder: 'order/create',
    urlDeleteProductInCart: 'cart/delete_product',
    urlGetArticleByID: 'article/get_detail',
    urlGetListArticle: 'article/get_list',
    urlShareArticle: 'article/share',
    urlGetCart: 'cart/get',
    urlGetEstimateOrder: 'order/get_estimate',
    urlGetEstimateSetup: 'order/get_estimate_setup',
    urlGetListDeviceSupportPowerMeasure: 'product/get_power_measure',
    urlGetListProvince: 'place/get_provinces',
    urlGetListTitleType: 'product/get_titles',
    urlGetMyCodeEvent: 'event/get_my_code',
    urlGetSpinWheel: 'spin/get_prizes',
    urlMarkPopupAction: 'popup/mark_action',
    urlReadNotifyStore: 'notice/mark_read',
    urlSaveStoreAddress: 'user/save_address',
    urlStatisticStore: 'statistic/add',
    urlUpdateQuantityCart: 'cart/update_quantity',
  }),
  ...asking(baseApiStore, {
    getProductByIdIdStore: ['product/get_item', 'id', 'user_id'],
    getProductListByIdStore: ['product/get_by_category', 'category_id'],
    urlGetBannerEvent: ['event/get_banner', 'id'],
    urlCountNotifyStore: ['notice/count', 'user_id'],
    urlGetListDistrict: ['place/get_districts', 'province_id'],
    urlGetListNotifyStore: ['notice/get_list', 'user_id', 'page'],
    urlGetListOrder: ['order/get_list', 'user_id'],
    urlGetListVoucher: ['voucher/get_list', 'user_id'],
    urlGetListWard: ['place/get_wards', 'district_id'],
    urlGetMyRateProduct: ['review/get_mine', 'product_id', 'order_id', 'user_id'],
    urlGetNumSpin: ['spin/get_count', 'user_id'],
    urlGetPopup: ['popup/get', 'user_id'],
    urlGetProductByID: ['product/get_detail', 'id'],
    urlGetProductByVoucher: ['product/get_by_voucher', 'discount_code'],
    urlGetProductIdOfCode: ['product/get_id_of_code', 'code'],
    urlGetProductOfShop: ['shop/get_products', 'id', 'page'],
    urlGetReviewOfProduct: ['review/get_list', 'product_id', 'filter', 'page'],
    urlGetReviewSummary: ['review/get_summary', 'product_id'],
    urlGetShop: ['shop/get', 'id'],
    urlGetSpinHistory: ['spin/get_history', 'user_id', 'page'],
    urlGetStoreAddress: ['user/get_address', 'user_id'],
    urlGetStoreHome: ['home/get', 'user_id'],
    urlIncreaseViewStore: ['product/increase_view', 'id', 'user_id'],
    urlSearchProduct: ['product/search', 'text', 'limit', 'page', 'user_id'],
  }),
  ...at(() => LinkApiNew.domainSovelanCoin, {
    urlGetBalance: 'coin/get_balance',
    urlGetCoinHistory: 'coin/get_history',
  }),
};

/** reward posts, lucky draws and warranties */
const rewards = {
  ...at(getBaseApi, {
    getSpin: 'Reward/getSpin',
    urlAddLinkSharePost: 'Reward/addLinkSharePost',
    urlCheckSharePost: 'Reward/checkSharePost',
    urlGetDetailPost: 'Reward/getDetailPost',
    urlGetListDeviceExtendedWarranty: 'Warranty/getListDevice',
    urlGetlistHistoryWarranty: 'Warranty/getListHistory',
    urlGetListPrizeCode: 'Reward/getListPrizeCode',
    urlGetListSdoor: 'Reward/getListDoor',
    urlSetViewPost: 'Reward/setViewPost',
  }),
  /** without values the address of a form post, with them that of a page of posts */
  urlGetListPost: (token_id?: string, type_gift?: string | number, page?: number) =>
    getUrlWithParams(`${getBaseApi()}Reward/getListPost`, { token_id, type_gift, page }),
};

const videos = {
  ...at(() => LinkApiNew.domainStoreVideo, {
    urlDeleteComment: 'v1/video/delete_comment',
    urlLikeVideo: 'v1/video/like',
    urlSendListIdVideoSkip: 'v1/video/skip',
    urlSendStoreComment: 'v1/video/add_comment',
    urlShareVideo: 'v1/video/share',
    urlStatisticVideo: 'v1/video/statistic',
    urlStatisticViewProduct: 'v1/video/statistic_product',
    urlUnlikeVideo: 'v1/video/unlike',
    urlGetListLandingPage: 'v1/landing_page/get_list',
    urlGetRecommendListLandingPage: 'v1/landing_page/get_recommend_list',
  }),
  ...asking(() => LinkApiNew.domainStoreVideo, {
    urlGetListComment: ['v1/video/get_comments', 'video_id', 'page', 'user_id'],
    urlGetListStoreVideos: ['v1/video/get_list', 'user_id', 'page'],
    urlGetListVideoByTag: ['v1/video/get_by_tag', 'tag', 'page', 'user_id'],
    urlGetReplyComment: ['v1/video/get_replies', 'comment_id', 'page', 'user_id'],
    urlGetVideoById: ['v1/video/get_detail', 'user_id', 'video_id'],
  }),
  /** the page's id travels in the form */
  urlGetDetailLandingPage: (_id?: string | number) =>
    `${LinkApiNew.domainStoreVideo}v1/landing_page/get_detail`,
};

/** agencies that sell and install, their ratings, and the labels on devices */
const agencies = {
  ...at(() => LinkApiNew.baseUrl_daily, {
    urlAddDeviceForAgent: 'agency/add_device',
    urlGetDeviceIdFromQR: 'agency/get_device_id',
    urlGetListAgent: 'agency/get_list',
    urlSkipRate: 'rate/skip',
  }),
  ...asking(() => LinkApiNew.baseUrl_daily, {
    urlAddRate: ['rate/add', 'token', 'id', 'user_id', 'star', 'comment', 'key_id'],
    urlGateInfoAgentToRate: ['rate/get_agency', 'token', 'id'],
    urlGetMyAgentStore: ['agency/get_my_agency', 'token_id', 'app_name'],
    urlGetRate: ['rate/get', 'token', 'id'],
    urlGetUserAgencyStore: ['agency/get_list_of_user', 'token_id', 'app_name'],
    urlRateAgent: ['rate/add_agency', 'token', 'id', 'user_id', 'star', 'comment', 'key_id'],
  }),
  ...at(() => LinkApiNew.baseQLSX, {
    linkGetInfoDeviceFromQrNew: 'label/get_device',
    linkWithQR: 'label/link_device',
    urlRemoveAgencyDevice: 'label/remove_agency',
  }),
  ...asking(() => LinkApiNew.baseQLSX, {
    linkGetInfoDeviceFromQR: ['label/get_info', 'qr_code'],
  }),
};

const chat = {
  /** the caller adds the query */
  ...at(() => LinkApiNew.domainChatStore, {
    urlGetAllChatList: 'room/get_list',
    urlGetRoomChat: 'room/get_of_user',
    urlPostNewMessage: 'message/add',
    urlPostNewRoomChat: 'room/add',
    urlSearchPhoneChat: 'user/search_phone',
  }),
  ...asking(() => LinkApiNew.domainChatStore, {
    urlCheckGetRoomChat: ['room/get_with', 'user_id'],
  }),
  /** The token goes into the request's header, so it stays out of the address. */
  urlGetMessage: (
    _bearerToken: string | null,
    room_id: string | number,
    page: number,
    limit: number,
    cursor: string,
  ) =>
    getUrlWithParams(`${LinkApiNew.domainChatStore}message/get_list`, {
      room_id,
      page,
      limit,
      cursor,
    }),
  ...at(() => LinkApiNew.domainAIChat, {
    urlGetHistoryBot: 'bot/get_history',
    urlSendMessageChatBot: 'bot/send_message',
  }),
};

/** A device's own HTTP server: on the home network by its IP, else on the device's own access point. */
export const deviceAddress = (ip = settings.accessPointIp) =>
  settings.deviceAddress.replace('{ip}', ip);
const onDevice = (path: string) => (ip?: string) => deviceAddress(ip) + path;

const deviceLocal = {
  controlDoorV4: onDevice('control'),
  urlAPConfig: onDevice('config'),
  urlAPConfig2: onDevice('config2'),
  urlAPGetInfoDevice: onDevice('info'),
  urlAPGetInfoDeviceV3: onDevice('v3/info'),
  urlConfigGetInfoDeviceV4: onDevice('v4/info'),
  urlConfigSetInfoDeviceV4: onDevice('v4/config'),
  urlConfigSetInfoDeviceV6: onDevice('v6/config'),
};

const pictures = {
  /** a picture that the server names by its path */
  urlImage: (path: string) => getBaseUrl() + path,
  /** "icon_device/14.png" */
  urlImageByName: (name: string) => `${getBaseUrl()}images/${name}`,
  /** header pictures: folder "img_header", or "img_header_adaptive" for the dark theme */
  urlImageByNameV2: (name: string, folder: string) => `${getBaseUrl()}images/${folder}/${name}`,
  urlImageByNameCalib: (name: string) => `${getBaseUrl()}images/calib/${name}`,
  urlGetIconRoom: (name: string) => `${getBaseUrl()}images/icon_room/${name}`,
  urlUploadFileNew: () => LinkApiNew.domainUploadFileNew,
  urlUploadFileAWS: () => LinkApiNew.domainUploadFileAWS,
};

/** The public map's web page of a place. Its "q" must not be encoded. */
const urlMap = (place: string) => `${links.maps}?z=16&t=m&q=${place}`;

const outside = {
  /** Opens the app at the device. On the brand's site, so that a phone can pin it to its home screen. */
  deeplink: (id: string | number, root_type: string, name: string, category?: string | number) =>
    getUrlWithParams(`https://${settings.brandSite}/infoDevice/${encodeURIComponent(id)}`, {
      root_type,
      name,
      category,
    }),
  deepLinkSovelanBle: () => links.bluetoothApp,
  linkAppBleAndroid: () => links.bluetoothAppAndroid,
  linkAppBleIOS: () => links.bluetoothAppIos,
  urlDemoWeb: () => links.demo,
  urlGoogleMap: (latitude: string | number, longitude: string | number) =>
    urlMap(`${isIos ? '' : 'loc:'}${latitude}+${longitude}`),
  urlWeather: () => services.weather,
  urlZaloOA: () => links.officialAccount,
  urlZaloSupport: () => links.supportChat,
};

/** Makes an address that the person has chosen the main one. */
function setBaseUrl(domain: string) {
  const address = domain.endsWith('/') ? domain : `${domain}/`;
  const known = FlagBaseUrl.list.indexOf(address);
  if (known < 0) FlagBaseUrl.list[0] = address;
  FlagBaseUrl.setIndex(Math.max(known, 0));
}

/** The address of every request, built when the request is made. */
export const ApiUrlTable = {
  getBaseUrl,
  setBaseUrl,
  ...account,
  ...houses,
  ...rooms,
  ...devices,
  ...sharing,
  ...automations,
  ...alarms,
  ...lighting,
  ...remotes,
  ...cameras,
  ...locks,
  ...energy,
  ...security,
  ...notices,
  ...home,
  ...store,
  ...rewards,
  ...videos,
  ...agencies,
  ...chat,
  ...deviceLocal,
  ...pictures,
  ...outside,
};

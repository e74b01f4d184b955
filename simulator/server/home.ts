import { Done, type Requests, SAVED } from './request';
import { asUser } from './sessions';

/** A new text tells the app that the banners have changed. */
export const BANNERS_CHANGED = '2024-05-04 10:00:00';

export const home: Requests = {
  'Banner/getList': ({ origin }) => [
    {
      id: 1,
      type: 'ads_notify',
      img: `${origin}main/images/scenery/150.svg`,
      link: `${origin}pages/offer`,
      timecreate: '2024-05-04 10:00:00',
      value: 1,
    },
  ],
  'Banner/pressBanner': () => new Done(SAVED),
  'Collection/getListGroupAction': asUser(() => []),
  'Collection/getListGroupActionSuggest': asUser(() => []),
};

export const landingPages: Requests = {
  'v1/landing_page/get_recommend_list': ({ origin }) => [
    {
      id: 1,
      title: 'A house that waits for you',
      recommend_title: 'New',
      recommend_content: 'Lights, doors and air, ready when you come home',
      recommend_image: `${origin}main/images/scenery/210.svg`,
      timecreate: '2024-05-03 10:00:00',
    },
  ],
};

/** What people do with their devices: the maker counts it, nobody asks for it. */
export const reports: Requests = { 'report/user_action': () => null };

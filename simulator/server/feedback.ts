import { type Account, table } from '../world';
import { Done, Refusal, type Requests } from './request';
import { asUser } from './sessions';

interface Feedback {
  user: Account;
  note: string;
  /** what it is about: "2" to "5" */
  type: string;
  /** addresses of its pictures */
  images: string[];
}

/** What people have told the maker, newest last. */
export const feedbackGiven = table((): Feedback[] => []);

export const feedback: Requests = {
  'Notify/addFeedback': asUser(({ world, user, fields: { note = '', type = '', images = '' } }) => {
    if (!/^[2-5]$/.test(type)) throw new Refusal({ en: 'About what?', vi: 'Về việc gì?' });
    feedbackGiven(world).push({ user, note, type, images: JSON.parse(images) });
    return new Done({ en: 'Thank you.', vi: 'Cảm ơn bạn.' });
  }),
};

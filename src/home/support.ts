import { useCallback, useState } from 'react';
import { KEY_NAME_FEEDBACK, KEY_NAME_SHOP_CHAT } from '../app/constants/routes';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { openAddress } from '../app/openAddress';
import type { Numeric } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { settings } from '../app/settings';
import { translate } from '../app/texts/translate';

/** Who looks after the user: the agency that sold him his devices, and its technicians. */
export interface AgentInfo {
  agency?: { phone?: Numeric; [member: string]: unknown };
  /** phone numbers */
  technician?: Numeric[];
}

/** A way to get help; it has exactly one of the members behind `icon`. */
interface SupportEntry {
  text: string;
  icon: string;
  phone?: Numeric;
  linkZalo?: true;
  shopChat?: true;
  feedback?: true;
}

const loadAgentInfo = () =>
  RequestClient.get<AgentInfo | null>(
    ApiUrlTable.urlGetMyAgentStore(myToken(), settings.appNameStore),
  ).then(({ data }) => data ?? {});

/** The user's dealer once he is known, and what asks for him. */
export function useAgent(): [agent: AgentInfo | undefined, load: () => void] {
  const [agent, setAgent] = useState<AgentInfo>();
  const [hasFailed, setFailed] = useState(false);
  const load = useCallback(() => {
    if (!agent)
      loadAgentInfo().then(setAgent, () => {
        setFailed(true);
      });
  }, [agent]);
  // Without an answer there still is the maker's own help. The dealer is asked for again the next time.
  return [agent ?? (hasFailed ? {} : undefined), load];
}

export const hasAgency = ({ agency }: AgentInfo) => !!agency && Object.keys(agency).length > 0;

export const agencyEntry = ({ agency }: AgentInfo): SupportEntry => ({
  text: translate('contactToAgent'),
  icon: 'phone-outgoing',
  phone: agency?.phone,
});

/** Several technicians are numbered. */
export const technicianEntries = ({ technician = [] }: AgentInfo): SupportEntry[] =>
  technician.map((phone, at) => ({
    text: `${translate('teachnicalSupport')}${technician.length > 1 ? ` ${at + 1}` : ''} (${phone})`,
    icon: 'face-agent',
    phone,
  }));

export const shopChatEntry = (): SupportEntry => ({
  text: translate('chat.shop'),
  icon: 'chat-processing-outline',
  shopChat: true,
});

export const feedbackEntry = (): SupportEntry => ({
  text: translate('sendFeedbackToProducer'),
  icon: 'message-bulleted',
  feedback: true,
});

/** The help that the home screen offers. Without an agency it is the maker's account in a chat app. */
export const getDataSupport = (agent: AgentInfo): SupportEntry[] => [
  ...(hasAgency(agent)
    ? [agencyEntry(agent), ...technicianEntries(agent)]
    : [
        {
          text: `${translate('teachnicalSupport')} (Zalo)`,
          icon: 'face-agent',
          linkZalo: true,
        } as const,
      ]),
  shopChatEntry(),
  feedbackEntry(),
];

/** Opens the dialler. Codes with "*" and "#" would set the phone itself. */
const dial = (phone: Numeric) => openAddress(`tel:${String(phone).replace(/[^\d+]|(?!^)\+/g, '')}`);

/** ms in which the sheet leaves the screen */
const SHEET_CLOSES = 200;

export function onPressItemSupport({ phone, shopChat, feedback }: SupportEntry) {
  setTimeout(() => {
    if (phone) dial(phone);
    else if (shopChat) RootNavigator.navigate(KEY_NAME_SHOP_CHAT);
    else if (feedback) RootNavigator.navigate(KEY_NAME_FEEDBACK);
  }, SHEET_CLOSES);
}

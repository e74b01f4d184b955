import {
  KEY_LIST_AGENT,
  KEY_NAME_SCAN_QR_GET_INFO_DEVICE,
  KEY_NAME_SCAN_QR_LINK_DEVICE,
  KEY_SCAN_QR_AGENT,
  KEY_SCAN_QR_TB03,
} from '../../app/constants/routes';
import type { Feature } from '../../feature';
import { ListAgentView } from './ListAgentView';
import { ScanQRGetInfoDevice } from './ScanQRGetInfoDevice';
import { ScanQRLinkDevice } from './ScanQRLinkDevice';
import { ScanQrAgentView } from './ScanQrAgentView';
import { ScanQrLinkDeviceTB03 } from './ScanQrLinkDeviceTB03';

export const labels = {
  [KEY_NAME_SCAN_QR_GET_INFO_DEVICE]: { component: () => ScanQRGetInfoDevice },
  [KEY_NAME_SCAN_QR_LINK_DEVICE]: { component: () => ScanQRLinkDevice },
  [KEY_LIST_AGENT]: { component: () => ListAgentView },
  [KEY_SCAN_QR_AGENT]: { component: () => ScanQrAgentView },
  [KEY_SCAN_QR_TB03]: { component: () => ScanQrLinkDeviceTB03 },
} satisfies Feature['screens'];

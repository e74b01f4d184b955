/** The sections with which the server answers the start of a house's home screen. */
export interface HomeInitReply {
  dataInit?: Record<string, unknown> | null;
  dataImage?: Record<'icon_device' | 'icon_room' | 'icon_scene' | 'icon_ir', IconEntry[]>;
  dataVersion?: Record<string, unknown>[];
  dataNotify?: { type: string; id?: string | number; value?: unknown; [member: string]: unknown }[];
  dataPopup?: {
    dataLastNotifyApp?: Record<string, unknown> | null;
    dataSupporter?: unknown;
    ratingAgency?: unknown;
  };
  dataScene?: { dataGroupAction?: unknown[]; dataGroupActionSuggest?: unknown[] };
  /** the broker list, sealed */
  dataMqtt?: string;
  dataOther?: Record<string, unknown>;
}

export interface IconEntry {
  id: string | number;
  name: string;
}

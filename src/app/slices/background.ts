import { slice } from '../slice';

/** A picture that the app brings, by its name in the picture table. */
export type BuiltInBackground = 'backgroundDefault' | 'backgroundDefaultDark';

/** The picture behind the home header that the user or the server chose. */
export interface HomeBackground {
  /** its address; "default" or nothing for the built-in one */
  uri: string | null;
  /** a picture with one variant for each theme */
  darkUri?: string;
  lightUri?: string;
  /** colour of the texts over the picture */
  textColor?: string;
  text_color_dark?: string;
  text_color_light?: string;
  /** `textColor` holds in both themes */
  isManualTextColor?: boolean;
  /** sent by the server for an event; `id` is the event's key */
  fromServer?: boolean;
  id?: string;
}

export type BackgroundState = BuiltInBackground | HomeBackground;

declare module '../store' {
  interface RootState {
    background: BackgroundState;
  }
}

export const backgroundReducer = slice<BackgroundState>('backgroundDefault', {
  INIT_BG: (state, { bg }: { bg: BackgroundState | null }) => bg ?? state,
});

export const initBackground = (bg: BackgroundState | null) => ({ type: 'INIT_BG', bg });

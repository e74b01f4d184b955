import type { PickedFile } from '../../platform/uploads/types';
import { getAppName } from '../helpers/phone';
import { RequestClient } from './RequestClient';
import { ApiUrlTable } from './urls';

/** Tells the server in which language to write to the user. */
export const setLanguageApp = (token_id: string, lang: string) =>
  RequestClient.post(ApiUrlTable.urlUpdateProfile(), { token_id, lang });

/** The user wants his own picture in the home header, not that of the current event. */
export const deleteEventBackground = (token_id: string) =>
  RequestClient.post(ApiUrlTable.urlUpdateProfile(), { token_id, home_background_event: '' });

/** Pictures from the phone in the form in which they are uploaded. */
export const filesOf = (addresses: readonly string[]): PickedFile[] =>
  addresses.map((uri, at) => ({
    uri,
    type: 'image/jpeg',
    name: `${getAppName()}_${Date.now()}_${at}.jpg`,
  }));

/** Stores files; the answer lists the address of each as `urlImage`. Pictures may be made smaller, "0" keeps them. */
export const uploadFile = (
  files: readonly PickedFile[],
  userId: string | number,
  isImage?: '0' | '1',
) =>
  RequestClient.uploadFile<{ urlImage: string }[]>(
    ApiUrlTable.urlUploadFileNew(),
    files,
    userId,
    isImage,
  );

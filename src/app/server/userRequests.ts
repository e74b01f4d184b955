import type { PickedFile } from '../../platform/uploads/types';
import { RequestClient } from './RequestClient';
import { ApiUrlTable } from './urls';

/** Tells the server in which language to write to the user. */
export const setLanguageApp = (token_id: string, lang: string) =>
  RequestClient.post(ApiUrlTable.urlUpdateProfile(), { token_id, lang });

/** The user wants his own picture in the home header, not that of the current event. */
export const deleteEventBackground = (token_id: string) =>
  RequestClient.post(ApiUrlTable.urlUpdateProfile(), { token_id, home_background_event: '' });

/** Stores files; the answer lists the address of each as `urlImage`. */
export const uploadFile = (files: readonly PickedFile[], userId: string | number) =>
  RequestClient.uploadFile<{ urlImage: string }[]>(ApiUrlTable.urlUploadFileNew(), files, userId);

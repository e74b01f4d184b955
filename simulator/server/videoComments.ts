import type { Requests } from './request';

export const videoComments: Requests = {};

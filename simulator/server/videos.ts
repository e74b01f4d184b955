import type { Requests } from './request';

export const videos: Requests = {};

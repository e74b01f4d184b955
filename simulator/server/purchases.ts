import type { Requests } from './request';

export const purchases: Requests = {};

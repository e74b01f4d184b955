import type { Requests } from './request';

export const checkout: Requests = {};

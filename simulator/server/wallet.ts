import type { Requests } from './request';

export const wallet: Requests = {};

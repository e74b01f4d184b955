import type { Requests } from './request';

export const landing: Requests = {};

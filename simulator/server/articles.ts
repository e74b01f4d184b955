import type { Requests } from './request';

export const articles: Requests = {};

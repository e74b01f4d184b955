import type { Requests } from './request';

export const rentals: Requests = {};

import type { Requests } from './request';

/** The test bench of the maker's staff. */
export const bench: Requests = {};

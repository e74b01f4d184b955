import type { Requests } from './request';

export const rewardPosts: Requests = {};

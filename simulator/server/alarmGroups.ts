import type { Requests } from './request';

export const alarmGroups: Requests = {};

import { ignoreFailure } from '../ignoreFailure';
import { connectSooner, connectWith } from './client';
import type { Mqtt } from './types';

const load = () => import('mqtt');

export const mqtt = {
  load: () => void load().catch(ignoreFailure),
  connect: async (options) => connectWith((await load()).connect, options),
  connectSooner,
} satisfies Mqtt;

import type { MqttMessage } from '../../platform/mqtt/types';

/** Reads a message as it came, sealed in its own way or not at all. */
export type TopicReader = (message: MqttMessage) => void;

const readers = new Map<string, TopicReader>();

export function installTopicReaders(table: Record<string, TopicReader>) {
  for (const [segment, reader] of Object.entries(table)) readers.set(segment, reader);
}

export const topicReader = (topic: string): TopicReader | undefined =>
  readers.get(topic.split('/', 1)[0] ?? '');

import type { Mdns, MdnsService } from './types';

/** What the devices of the network announce; a test fills it. */
export const announced: MdnsService[] = [];

export const mdns = {
  browse(_service, found) {
    let isStopped = false;
    queueMicrotask(() => {
      for (const service of announced) if (!isStopped) found(service);
    });
    return () => {
      isStopped = true;
    };
  },
} satisfies Mdns;

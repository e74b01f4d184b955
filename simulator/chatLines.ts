import { createServer, type IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Server, type Socket } from 'socket.io';
import { joinBotChat } from './server/botChat';
import { joinShopChat } from './server/shopChat';
import type { World } from './world';

/** By path: who answers on a line of the maker's chats. */
const chats: Record<string, (world: World, line: Socket) => void> = {
  '/socket.io/': joinShopChat,
  '/api/socket.io/': joinBotChat,
};

/** The lines on which the maker's chats tell phones what is new. */
export class ChatLines {
  private servers: Record<string, Server>;

  constructor(world: () => World) {
    this.servers = Object.fromEntries(
      Object.entries(chats).map(([path, join]) => {
        // It listens nowhere: the simulator hands over what reaches its own address.
        const server = new Server(createServer(), { path, transports: ['websocket'] });
        server.on('connection', (line) => join(world(), line));
        return [path, server];
      }),
    );
  }

  /** Takes a link that is meant for one of the chats. */
  take(path = '', request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    const server = this.servers[path];
    server?.engine.handleUpgrade(request, socket, head);
    return !!server;
  }

  /** The network fails for a moment; phones try again by themselves. */
  drop() {
    for (const { sockets } of Object.values(this.servers))
      for (const line of sockets.sockets.values()) line.conn.close();
  }

  async close() {
    for (const server of Object.values(this.servers)) await server.close();
  }
}

import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { Broker } from './broker';
import { servePage } from './page';
import { phoneRadio } from './phoneRadio';
import { type Scenario, scenarios } from './scenarios';
import { answerApi } from './server/api';
import { World } from './world';

/** The app always reaches its broker at this port. */
const PORT = 8080;

/** A running simulator: one address that plays one scenario at a time. */
export class Simulation {
  world: World;
  private sockets = new WebSocketServer({ noServer: true });
  private radio;
  private server: Server;

  private constructor(
    readonly host: string,
    readonly broker: Broker,
    public scenario: string,
  ) {
    this.world = this.play(scenario);
    this.radio = phoneRadio({ address: host });
    this.server = createServer((request, response) => this.answer(request, response));
    this.server.on('upgrade', (request, socket, head) => this.link(request, socket, head));
  }

  /** Fails with the code EADDRINUSE when something else listens there. */
  static async start(host: string, scenario = 'demo'): Promise<Simulation> {
    const simulation = new Simulation(host, await Broker.start(), scenario);
    const { server } = simulation;
    await new Promise<void>((ready, fail) => server.once('error', fail).listen(PORT, host, ready));
    return simulation;
  }

  get address() {
    return `http://${this.host}:${PORT}/`;
  }

  /** Begins a scenario anew. */
  play(name: string): World {
    const scenario: Scenario | undefined = scenarios[name];
    if (!scenario) throw new Error(`No scenario is called "${name}"`);
    this.world = new World((topic, payload) => this.broker.publish(topic, payload));
    this.broker.onPublish = this.world.hear;
    this.scenario = name;
    scenario.start(this.world);
    return this.world;
  }

  private async answer(request: IncomingMessage, response: ServerResponse) {
    const origin = `http://${request.headers.host}/`;
    const url = new URL(request.url ?? '/', origin);
    const [, first] = url.pathname.split('/', 2);
    if (first === 'main' || first === 'backup') {
      const path = url.href.slice(origin.length + first.length);
      return answerApi(request, response, { world: this.world, address: first, path, origin });
    }
    const wanted = url.searchParams.get('scenario');
    if (wanted && wanted in scenarios && wanted !== this.scenario) this.play(wanted);
    servePage(url.pathname, origin, response);
  }

  private link(request: IncomingMessage, socket: Duplex, head: Buffer) {
    const path = request.url?.split('?')[0];
    if (path === '/ws') {
      this.broker.attempts++;
      if (!this.broker.isOpen('main')) return socket.destroy();
      this.sockets.handleUpgrade(request, socket, head, (link) =>
        this.broker.accept(link, request, 'main'),
      );
    } else if (path === '/radio') this.sockets.handleUpgrade(request, socket, head, this.radio);
    else socket.destroy();
  }

  async stop() {
    await this.broker.stop();
    for (const link of this.sockets.clients) link.terminate();
    this.server.closeAllConnections();
    await new Promise((done) => this.server.close(done));
  }
}

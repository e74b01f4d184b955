import { parseArgs } from 'node:util';
import { demoLogin } from './houses/demo';
import { scenarios } from './scenarios';
import { Simulation } from './simulation';

const { values } = parseArgs({
  options: { scenario: { type: 'string', default: 'demo' }, host: { type: 'string' } },
});

/** Takes the address that was asked for, or the first loopback address with a free port. */
async function start(): Promise<Simulation> {
  if (values.host) return Simulation.start(values.host, values.scenario);
  for (let last = 1; ; last++) {
    const host = `127.0.0.${last}`;
    try {
      return await Simulation.start(host, values.scenario);
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE' || last === 20) throw error;
      console.log(`Port 8080 is taken at ${host}.`);
    }
  }
}

const simulation = await start();
console.log(`
The app:   ${simulation.address}
Sign in:   ${demoLogin.phone} or ${demoLogin.email}, password ${demoLogin.password}
Scenario:  ${simulation.scenario} (${scenarios[simulation.scenario]?.about})

Others: ${Object.keys(scenarios).join(', ')}; open ${simulation.address}?scenario=empty or start with
npm start -- --scenario=empty
`);

import { parseArgs } from 'node:util';
import { demoLogin } from './houses/demo';
import { scenarios } from './scenarios';
import { Simulation } from './simulation';

const { values } = parseArgs({
  options: { scenario: { type: 'string', default: 'demo' }, host: { type: 'string' } },
});

Simulation.log = console.log;
const simulation = values.host
  ? await Simulation.start(values.host, values.scenario)
  : await Simulation.startAnywhere(1, values.scenario);
console.log(`
The app:   ${simulation.address}
Sign in:   ${demoLogin.phone} or ${demoLogin.email}, password ${demoLogin.password}
Scenario:  ${simulation.scenario} (${scenarios[simulation.scenario]?.about})

Others: ${Object.keys(scenarios).join(', ')}; open ${simulation.address}?scenario=empty or start with
npm start -- --scenario=empty
`);

import { parseArgs } from 'node:util';
import { demoLogin } from './houses/demo';
import { showChangesFrom } from './page';
import { scenarios } from './scenarios';
import { Simulation } from './simulation';

const { values } = parseArgs({
  options: {
    scenario: { type: 'string', default: 'demo' },
    host: { type: 'string' },
    // where a bundler gives the app that is being changed, in place of the one that was built
    bundler: { type: 'string', default: '0' },
  },
});

showChangesFrom(Number(values.bundler));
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

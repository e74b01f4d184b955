// node --import tsx tools/phone/checkWorklets.ts: checks the default parameter values of worklets, the functions that run
// on the UI thread. They can't use outer variables: on phones, a worklet only reads these in its body. In browsers and
// unit tests, it also works otherwise.
import { readBundle } from './bundle';

/** Code of a worklet that uses outer variables: its name, parameters and these variables. */
const WORKLET = /"function (\w*)\(((?:(?!\)\{).)*)\)\{const\{([^}]*)\}=this\.__closure;/g;

const faults = (['android', 'ios'] as const).flatMap((os) => {
  const worklets = [...readBundle(os).matchAll(WORKLET)];
  console.log(`${worklets.length} worklets on ${os}`);
  if (worklets.length === 0) return `No worklets found on ${os}`;
  return worklets.flatMap(([, name, parameters = '', variables = '']) => {
    const used: string[] = parameters.match(/(?<![\w$.])[\w$]+(?![\w$:])/g) ?? [];
    return variables
      .split(',')
      .filter((variable) => used.includes(variable))
      .map((variable) => `${os}: a default value in ${name}(${parameters}) uses ${variable}`);
  });
});
for (const fault of faults) console.log(fault);
process.exit(faults.length ? 1 : 0);

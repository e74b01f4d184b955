export const lo = {
  'gate.txtRunningCmd': 'ກົດ “%{name}”',
};

export const ja = {
  'gate.txtRunningCmd': '「%{name}」を押す',
};

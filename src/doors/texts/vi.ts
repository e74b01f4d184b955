export const vi = {
  'gate.txtRunningCmd': 'Nhấn “%{name}”',
};

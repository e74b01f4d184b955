/** Words by which the names that mesh devices advertise tell their kind. */
export const LOCAL_NAME_KEY = {
  STAIR_SENSOR: 'STAIR_SENSOR',
  WSM: 'WSM',
  ZEL_R6: 'ZEL_R6',
  SMSV2: 'SMSV2',
  SDOOR: 'SDOOR',
  PRE: 'PRE',
  SWWC: 'SWWC',
  VORNOCS: 'VORNOCS',
  VORNmos: 'VORNmos',
  SHOCK: 'SHOCK',
  VORNsms: 'VORNsms',
  VORNths: 'VORNths',
} as const;

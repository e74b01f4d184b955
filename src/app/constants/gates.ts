/** Indexes of the two limit sensors in `gate_sensor_type`. */
export const INDEX_SENSOR_GATE_OPEN = 0;
export const INDEX_SENSOR_GATE_CLOSE = 1;

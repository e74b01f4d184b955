/** Places of the two end sensors in the list of their types (`gate_sensor_type`). */
export const INDEX_SENSOR_GATE_OPEN = 0;
export const INDEX_SENSOR_GATE_CLOSE = 1;

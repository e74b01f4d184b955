import * as connection from './connection';

/** In a test, whether the phone is connected to the house over the internet. */
export function setHouseConnected(isConnected: boolean) {
  jest.spyOn(connection, 'houseConnection').mockReturnValue(isConnected ? 'broker' : 'connecting');
  jest.spyOn(connection, 'isHouseConnected').mockReturnValue(isConnected);
}

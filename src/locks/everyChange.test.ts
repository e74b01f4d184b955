import { listOf, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import type { AddedCredential } from './credentials/credential';
import {
  addArrDataUnlock,
  addDataUnlock,
  credentialsQuery,
  deleteArrData,
} from './credentials/requests';

const lock = () => deviceOf('Front door');
const credentials = listOf(
  () => credentialsQuery(lock()),
  ({ unlock_id, name }) => `${unlock_id} ${name}`,
);
const credential = (unlock_id: string, name: string): AddedCredential => ({
  unlock_id,
  name,
  unlock_method: '3',
  password: '',
  unlock_type: '1',
  status: '1',
  card_id: '',
  limit_time: '',
});

testChanges(
  {
    'Lock/addUnlock': [credentials, () => addDataUnlock(lock(), credential('2', 'Late'))],
    'Lock/addUnlock: rename': [credentials, () => addDataUnlock(lock(), credential('1', 'Late'))],
    'Lock/addMultiUnlock': [
      credentials,
      () => addArrDataUnlock(lock(), 3, [credential('2', 'Late'), credential('3', 'Later')]),
    ],
    'Lock/deleteMultiUnlock': [credentials, () => deleteArrData(lock(), [credentials.last().id])],
  },
  () => addDataUnlock(lock(), credential('1', 'Early')),
);

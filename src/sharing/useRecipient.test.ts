import { act, renderHook } from '@testing-library/react-native';
import { sharedUsers } from './recipients';
import { useRecipient } from './useRecipient';

test.each([
  ['+1 201 555 0177', '+12015550177'],
  ['+84 912 345 678', '0912345678'],
  ['+1 201 55x', undefined],
])('%s can be used before the account is found', async (text, phone) => {
  const { result } = renderHook(() => useRecipient(sharedUsers));
  await act(async () => result.current.type(text));
  expect(result.current.recipient()?.field).toEqual(phone && { phone });
});

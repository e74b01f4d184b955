import { queryClient } from '../../app/server/queryClient';
import { RequestClient } from '../../app/server/RequestClient';
import { shopChat } from './shopChat';

test('a message that the shop refuses does not count as sent', async () => {
  queryClient.setQueryData(['shopChatRoom'], 5);
  const post = jest.spyOn(RequestClient, 'postBearerToken');
  post.mockResolvedValueOnce({ error: 1, message: 'This chat is closed.' });
  await expect(shopChat.send(['Hello'], 'text')).rejects.toThrow('This chat is closed.');
  post.mockResolvedValueOnce({ data: 7 });
  await expect(shopChat.send(['Hello'], 'text')).resolves.toBeUndefined();
});

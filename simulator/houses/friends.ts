import type { House, World } from '../world';

/** Adds a member to the house. Accounts without a password get that of the house's owner. */
export function addFriends(world: World, house: House) {
  const hoa = { name: 'Hoa Tran', phone: '0901234567', email: 'hoa@example.com' };
  const account = world.addAccount(hoa);
  house.members.push({ id: world.newId(), account, permission: 2 });
  for (const friend of world.accounts) {
    friend.password ||= house.owner.password;
    friend.birth_day ||= '1985/02/03';
  }
}

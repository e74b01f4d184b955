import type { Answer, Permission, Permissions } from './types';

/** What the person answers when he is asked; "granted" when a test says nothing. */
export const answers: Partial<Record<Permission, Answer>> = {};
/** What he was asked for, in its order. */
export const asked: Permission[] = [];
const given = new Set<Permission>();

export const permissions = {
  check: async (permission) => (given.has(permission) ? 'granted' : 'denied'),
  async request(list) {
    return list.map((permission) => {
      const answer = answers[permission] ?? 'granted';
      asked.push(permission);
      if (answer === 'granted') given.add(permission);
      return answer;
    });
  },
} satisfies Permissions;

export function forgetPermissions() {
  given.clear();
  asked.length = 0;
  for (const permission of Object.keys(answers)) delete answers[permission as Permission];
}

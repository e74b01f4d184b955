import { table } from '../world';
import type { Requests } from './request';

interface Ratings {
  /** whom the app shall ask about, at the next start of its home screen */
  technician: { id: number; key_id: number } | null;
  agency: { id: number; key_id: number; agency_id: number } | null;
  /** the answers */
  given: Record<string, string>[];
}

/** Questions to the user about who has served him. */
export const ratings = table<Ratings>(() => ({ technician: null, agency: null, given: [] }));

export const ratingRequests: Requests = {
  'rate/add': ({ world, fields }) => {
    ratings(world).given.push(fields);
    ratings(world).technician = null;
  },
  'rate/add_agency': ({ world, fields }) => {
    ratings(world).given.push(fields);
    ratings(world).agency = null;
  },
  'rate/skip': ({ world }) => {
    ratings(world).technician = null;
  },
};

import { EXPENSE_OTHER, EXPENSE_ROOM, EXPENSE_WATER } from '../app/constants/rentals';
import { KEY_EXTRA_COSTS_HISTORY } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { RoomRecord } from '../app/records';
import { getLocalStorage, writeSoon } from '../app/storage';
import { translate } from '../app/texts/translate';
import { historyKeys, saveInputHistory } from './history';
import { readField, toField } from './money';
import { costsOf, type MotelExpense, roomExtraOf } from './records';
import type { MotelRoomForm } from './requests';

/** A row of the form: a cost whose amount is being typed. */
export interface CostRow {
  /** tells the rows apart; many costs have the same kind */
  key: number;
  cost: MotelExpense;
  /** "100,000" */
  amount: string;
}

/** What stands in the fields. Days are "" until they are chosen. */
export interface RoomFields {
  roomName: string;
  roomPrice: string;
  electricPrice: string;
  waterPrice: string;
  closeDate: string;
  paymentDate: string;
}

export const emptyFields: RoomFields = {
  roomName: '',
  roomPrice: '',
  electricPrice: '',
  waterPrice: '',
  closeDate: '',
  paymentDate: '',
};

let lastKey = 0;
const rowOf = (cost: MotelExpense): CostRow => ({
  key: ++lastKey,
  cost,
  amount: toField(cost.amount),
});

/** The fields that show a room, and its other costs. */
export function fieldsOf(room: RoomRecord): { fields: RoomFields; costs: CostRow[] } {
  const extra = roomExtraOf(room);
  const { electricity_rate, billing_date, due_date } = extra.hostel_data ?? {};
  const costs = costsOf(extra);
  const rent = costs.find(({ expense_id }) => equalVal(expense_id, EXPENSE_ROOM));
  const water = costs.find(({ expense_id }) => equalVal(expense_id, EXPENSE_WATER));
  return {
    fields: {
      roomName: room.name,
      roomPrice: toField(rent?.amount),
      electricPrice: toField(electricity_rate),
      waterPrice: toField(water?.amount),
      closeDate: String(billing_date || ''),
      paymentDate: String(due_date || ''),
    },
    costs: costs.filter((cost) => cost !== rent && cost !== water).map(rowOf),
  };
}

/** A cost as the server takes it. What else is known of it goes back as it came. */
const costOf = ({ cost, amount }: CostRow): MotelExpense => ({
  ...cost,
  amount: readField(amount),
});

export const formOf = (fields: RoomFields, costs: readonly CostRow[]): MotelRoomForm => ({
  roomName: fields.roomName,
  closeDate: fields.closeDate,
  paymentDate: fields.paymentDate,
  electricPrice: readField(fields.electricPrice),
  extraCosts: JSON.stringify([
    ...costs.map(costOf),
    {
      expense_id: EXPENSE_ROOM,
      expense_name: translate('motel.roomPrice'),
      amount: readField(fields.roomPrice),
    },
    {
      expense_id: EXPENSE_WATER,
      expense_name: translate('motel.waterPrice'),
      amount: readField(fields.waterPrice),
    },
  ]),
});

export const ownCost = (name: string, amount: string): CostRow =>
  rowOf({ expense_id: EXPENSE_OTHER, expense_name: name, amount: readField(amount) });

const names = Object.keys(historyKeys) as (keyof RoomFields)[];

export const rememberCosts = (costs: readonly CostRow[]) =>
  writeSoon(KEY_EXTRA_COSTS_HISTORY, () => costs.map(costOf));

export function rememberForm(fields: RoomFields, costs: readonly CostRow[]) {
  rememberCosts(costs);
  for (const name of names) saveInputHistory(historyKeys[name], fields[name]);
}

/** What the last room was saved with. */
export async function rememberedForm(): Promise<{ fields: RoomFields; costs: CostRow[] }> {
  const [costs, ...lists] = await Promise.all([
    getLocalStorage<MotelExpense[]>(KEY_EXTRA_COSTS_HISTORY),
    ...names.map((name) => getLocalStorage<string[]>(historyKeys[name])),
  ]);
  const entries = names.map((name, index) => [name, String(lists[index]?.[0] ?? '')]);
  return { fields: Object.fromEntries(entries), costs: (costs ?? []).map(rowOf) };
}

/** Remembered values go where nothing is typed yet. */
export const withTyped = (remembered: RoomFields, typed: RoomFields): RoomFields =>
  Object.fromEntries(names.map((name) => [name, typed[name] || remembered[name]])) as never;

import { EXPENSE_WATER } from '../app/constants/rentals';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric, RoomRecord } from '../app/records';
import { normalizeDataExtra } from '../device/extraOf';
import { rootExtraOf } from '../device/rootExtra';
import { readAmount } from './money';

/** What a tenant pays for each month, beside his electricity. */
export interface MotelExpense {
  /** `EXPENSE_ROOM`, `EXPENSE_WATER`, `EXPENSE_OTHER` or another of the server's kinds */
  expense_id: Numeric;
  expense_name?: string;
  /** VNĐ */
  amount: Numeric;
  /** how many times it is paid, on a bill */
  num?: Numeric;
}

export interface MotelTenant {
  id?: Id;
  name?: string;
  phone?: string;
  address?: string;
  /** number of his identity card */
  cccd_id?: string;
  /** "YYYY-MM-DD" */
  check_in_date?: string;
  /** VNĐ */
  deposit_amount?: Numeric;
  note?: string;
}

export interface HostelData {
  /** In here the server calls the kind of a cost `id`: read them with `costsOf`. */
  room_tenants_expenses?: (Omit<MotelExpense, 'expense_id'> & { id?: Numeric })[];
  tenants?: MotelTenant | null;
  /** VNĐ a kWh */
  electricity_rate?: Numeric;
  /** day of the month with which a bill ends, `MONTH_END` for the last one */
  billing_date?: Numeric;
  /** day of the month by which it is to be paid */
  due_date?: Numeric;
}

export interface RoomExtra {
  hostel_data?: HostelData | null;
  /** the meter or breaker by which the tenant's electricity is counted */
  room_atm?: { root_id?: string } | null;
}

interface BillExtra {
  /** "YYYY-MM-DD" */
  start_date?: string;
  billing_date?: string;
  due_date?: string;
  /** kWh */
  power_of_month?: Numeric;
  electricity_rate?: Numeric;
  /** what the meter showed at the start and at the end */
  electric_old?: Numeric;
  electric_new?: Numeric;
  tenants_expenses?: MotelExpense[];
  note?: string;
}

export interface MotelBill {
  id?: Id;
  /** two digits of the year, two of the month: 2503 */
  billing_month?: Numeric;
  /** VNĐ */
  amount_total?: Numeric;
  status?: Numeric;
  /** JSON text of a `BillExtra` */
  data_extra?: string;
}

declare module '../app/records' {
  interface RoomRecord {
    user_id?: Id;
    /** JSON text of a `RoomExtra` */
    room_extra?: string;
    bill_unpaid?: MotelBill[];
    bill_estimate_current_month?: MotelBill;
  }
}

/** What the landlord has agreed upon for a room. */
export const roomExtraOf = (room: Pick<RoomRecord, 'room_extra'> | undefined): RoomExtra =>
  normalizeDataExtra(room?.room_extra) as RoomExtra;

export const billExtraOf = (bill: MotelBill | undefined): BillExtra =>
  normalizeDataExtra(bill?.data_extra) as BillExtra;

/** Who lives in the room. A record without a name stands for nobody. */
export const tenantOf = ({ hostel_data }: RoomExtra): MotelTenant | undefined =>
  hostel_data?.tenants?.name ? hostel_data.tenants : undefined;

/** The costs of a room in the form in which the server takes them back. */
export function costsOf({ hostel_data }: RoomExtra): MotelExpense[] {
  const costs = hostel_data?.room_tenants_expenses;
  return Array.isArray(costs)
    ? costs.map(({ id = '', ...cost }) => ({ expense_id: id, ...cost }))
    : [];
}

/** What a room costs each month. Water and electricity are left out: they follow from their use. */
export const getTotalRoomPrice = (extra: RoomExtra): number =>
  costsOf(extra)
    .filter(({ expense_id }) => !equalVal(expense_id, EXPENSE_WATER))
    .reduce((sum, { amount }) => sum + readAmount(amount), 0);

/** The meter by which the tenant pays, if it stands in the room. */
export function meterOf(room: RoomRecord): DeviceRecord | undefined {
  const rootId = roomExtraOf(room).room_atm?.root_id;
  return rootId ? room.devices.find(({ root_id }) => equalVal(root_id, rootId)) : undefined;
}

/** kWh that the room has used this month, as far as its meter has told. */
export const powerOfMonth = (room: RoomRecord): Numeric | undefined => {
  const meter = meterOf(room);
  return meter && (rootExtraOf(meter).power_of_month as Numeric | undefined);
};

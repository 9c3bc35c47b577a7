import type { DataStoreTableAccess } from "@/api/types";
import { reachesLevel } from "@/shared/access/permission-level";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { bindingOf } from "../records/apps";
import {
  type DataRowRecord,
  type DataTableRecord,
  dataRows,
  dataStores,
  dataTables,
} from "../records/data-stores";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { appFor } from "./apps";
import { levelOf } from "./levels";

/** What somebody may do with a table while they use an app. */
export interface TableAccess extends Pick<DataStoreTableAccess, "can_read" | "can_write"> {
  readonly table: DataTableRecord;
  readonly person: Person;
  readonly level: ReturnType<typeof levelOf>;
  /** They may change what others wrote, too: people who may change the data without any app. */
  readonly changesAll: boolean;
  /** They owe it to the app that they may do so much. */
  readonly throughBinding: boolean;
}

interface TablePlace {
  readonly store_id: string;
  readonly table_id: string;
}

/** The table, as the person has it through an app that uses its store. Whether they may read it is still to be asked. */
export function tableThroughApp(
  store: Store,
  person: Person,
  appId: string,
  { store_id, table_id }: TablePlace,
): TableAccess {
  const binding = bindingOf({ store }, appFor(store, person, appId, "viewer"));
  const dataStore = binding?.store_id === store_id ? dataStores(store).get(store_id) : undefined;
  const table = dataTables(store).get(table_id);
  if (!binding || !dataStore || table?.store_id !== store_id) throw notFound("Table", "not_found");

  const level = levelOf(store, person, dataStore);
  const changesAll = reachesLevel(level, "editor");
  const can_read = level !== null || binding.access !== "inherit";
  const can_write = changesAll || binding.access === "read_write";
  const throughBinding = (can_read && level === null) || (can_write && !changesAll);
  return { table, person, level, changesAll, can_read, can_write, throughBinding };
}

/** The rows that the person may see, the oldest first. */
export function readableRows(store: Store, access: TableAccess): readonly DataRowRecord[] {
  if (!access.can_read) throw forbidden("You don't have access to this app's data", "forbidden");
  const rows = dataRows(store).list(access.table.id);
  return access.table.read_scope === "all" ? rows : rows.filter((row) => isOwnRow(access, row));
}

/** A row that the person may see. */
export function rowFor(store: Store, access: TableAccess, id: string): DataRowRecord {
  const row = readableRows(store, access).find((each) => each.id === id);
  if (!row) throw notFound("Row", "not_found");
  return row;
}

/** A row that the person may change or remove. */
export function changeableRowFor(store: Store, access: TableAccess, id: string): DataRowRecord {
  const row = rowFor(store, access, id);
  if (access.changesAll) return row;
  if (!access.can_write || !isOwnRow(access, row)) {
    throw forbidden(
      access.can_write ? "You can only change your own rows" : "You can only read this data",
      "forbidden",
    );
  }
  // What people handed in stays as it was when the table closed.
  checkIsOpen(access.table);
  return row;
}

/** Refuses whoever may not add a row of their own. */
export function checkMayAdd({ can_write, table }: TableAccess): void {
  if (!can_write) throw forbidden("You can't add data here", "forbidden");
  checkIsOpen(table);
}

export function isOwnRow({ person }: Pick<TableAccess, "person">, { user_id }: DataRowRecord): boolean {
  return user_id === person.id;
}

function checkIsOpen({ name, closed_at }: DataTableRecord): void {
  if (closed_at) throw new ServiceError(409, `"${name}" doesn't accept new data`, { code: "table_closed" });
}

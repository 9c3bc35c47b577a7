import type { DataStoreReadScope, DataStoreRow, DataStoreTable, ResolvedDataStoreTable } from "@/api/types";
import type { ServiceContext } from "../context";
import { recordGroups } from "../store/record-groups";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import type { Grant } from "./grants";
import { userOf } from "./people";

/** Tables that apps of one organisation share. */
export interface DataStoreRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly grants: readonly Grant[];
  /** Counts the changes of `grants`. */
  readonly permissions_revision: number;
  /** Counts the changes of its tables' rules. */
  readonly rules_revision: number;
}

export interface DataTableRecord extends StoredRecord {
  readonly organization_id: string;
  readonly store_id: string;
  readonly name: string;
  readonly read_scope: DataStoreReadScope;
  readonly max_rows_per_person: number | null;
  /** Null while it accepts new data. */
  readonly closed_at: string | null;
  readonly schema_version: number;
  /** What the content of a row has to look like. */
  readonly json_schema: Record<string, unknown> | null;
}

export interface DataRowRecord extends StoredRecord {
  readonly organization_id: string;
  readonly table_id: string;
  readonly data: Record<string, unknown>;
  /** What it takes of its table's room, in bytes. Unknown of rows from before there was a limit. */
  readonly size?: number;
  /** Counts the changes of `data`. */
  readonly version: number;
  /** Whose row it is. */
  readonly user_id: string;
  /** Who changed it last. */
  readonly editor_id: string;
  readonly schema_version: number;
  /** Of the request that added it: repeated, that one adds no second row. */
  readonly idempotency_key: string | null;
  readonly created_at: string;
  readonly updated_at: string;
}

export const dataStores = collection<DataStoreRecord>("data-stores");

export const dataTables = collection<DataTableRecord>("data-tables");

export const dataTablesOf = lookup(dataTables, ({ store_id }) => store_id);

export const dataRows = recordGroups<DataRowRecord>("data-rows", "table_id");

/** A table as owners of its store see it. */
export function dataTableAnswer(table: DataTableRecord): DataStoreTable {
  const { id, store_id, name, read_scope, max_rows_per_person, closed_at } = table;
  return { id, store_id, name, read_scope, max_rows_per_person, closed_at };
}

/** A table as apps see it. */
export function resolvedTableAnswer(table: DataTableRecord): ResolvedDataStoreTable {
  const { id, name, read_scope, max_rows_per_person, closed_at, schema_version, json_schema } = table;
  return {
    ...{ id, name, read_scope, max_rows_per_person, schema_version, json_schema },
    closed: closed_at !== null,
  };
}

export function dataRowAnswer(service: ServiceContext, row: DataRowRecord): DataStoreRow {
  const { id, data, version, schema_version, created_at, updated_at } = row;
  return {
    ...{ id, data, version, schema_version, created_at, updated_at },
    user: userOf(service, row.user_id),
    editor: userOf(service, row.editor_id),
  };
}

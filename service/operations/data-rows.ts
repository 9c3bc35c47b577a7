/*
 * Serves the rows of a table to an app and the person using it. Every operation first resolves the
 * table through tableThroughApp, and the access that returns is handed on to the row lookups, the
 * checks and the two writers, addRow and replaceRow. The writers run checkRow over the data before
 * storing it. They also keep the version, which starts at 1 and goes up by one with each
 * replacement, so that clients can notice changes made in between.
 */
import { createId } from "@/shared/identifiers";
import { checkRow } from "../apps/check-row";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type DataRowRecord, dataRowAnswer, dataRows as dataRowsOf } from "../records/data-stores";
import {
  changeableRowFor,
  checkMayAdd,
  isOwnRow,
  readableRows,
  rowFor,
  type TableAccess,
  tableThroughApp,
} from "../rights/data-tables";
import { operations } from "./operations";
import { page } from "./page";

/**
 * Rows on a page when the query names no limit.
 */
const USUAL_PAGE = 100;

/** What apps do with the rows of their tables, on behalf of the people who use them. */
export const dataRows = operations({
  getDataStoreTableAccess({ user, path, query, store }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    const { table, level, can_read, can_write, throughBinding } = access;
    // In the answer, reads_all needs both the right to read and the scope "all", so somebody who
    // can't read gets false even if the scope is "all".
    const { read_scope, max_rows_per_person, schema_version, json_schema } = table;
    return {
      data: {
        ...{ level, can_read, can_write, through_binding: throughBinding },
        ...{ read_scope, max_rows_per_person, schema_version, json_schema },
        reads_all: can_read && read_scope === "all",
        closed: table.closed_at !== null,
      },
    };
  },

  listDataStoreRows({ user, path, query, store, service }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    // Own rows are picked before the page is cut, so with mine set a page is filled from own rows
    // instead of being thinned out afterwards.
    const rows = readableRows(store, access).filter((row) => !query.mine || isOwnRow(access, row));
    const asked = { size: query.limit ?? USUAL_PAGE, after: query.cursor };
    const { data, page_info } = page(rows, asked, (row) => dataRowAnswer(service, row));
    // A null cursor tells the client that this was the last page.
    return { data: { rows: data, next_cursor: page_info.has_next_page ? page_info.end_cursor : null } };
  },

  getDataStoreRow({ user, path, query, store, service }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    return { data: dataRowAnswer(service, rowFor(store, access, path.row_id)) };
  },

  createDataStoreRow({ user, path, query, body, store, service }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    const { idempotency_key = null, data } = body;
    // Serves twice: to find an earlier row with the same key, and in addRow to count against the
    // limit.
    const own = ownRows(service, access);
    // Asked again, the first answer holds: the table may have been closed by that row, or since.
    const first = idempotency_key && own.find((row) => row.idempotency_key === idempotency_key);
    // This comes before the limit is checked: where one row per person is allowed, a repeated
    // request gets its row back and not a 409. The row is returned as it stands now, and the data
    // sent with the repeat is neither compared nor stored.
    if (first && access.can_read) return { data: dataRowAnswer(service, first) };
    return { data: dataRowAnswer(service, addRow(service, access, own, data, idempotency_key)) };
  },

  replaceOwnDataStoreRow({ user, path, query, body, store, service }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    const own = ownRows(service, access);
    // No own row means that one is added, a single one is replaced, and several are refused
    // because it isn't clear which is meant.
    const [row, ...others] = own;
    if (others.length > 0) {
      const detail = `You have more than one row in "${access.table.name}"`;
      throw new ServiceError(409, detail, { code: "several_rows" });
    }
    if (!row) return { data: dataRowAnswer(service, addRow(service, access, own, body.data, null)) };
    // addRow makes this check itself but replaceRow doesn't, so without this line the rule for
    // adding would hold for the first write alone.
    checkMayAdd(access);
    return { data: dataRowAnswer(service, replaceRow(service, access, row, body.data)) };
  },

  replaceDataStoreRow({ user, path, query, body, store, service }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    const row = changeableRowFor(store, access, path.row_id);
    checkVersion(row, body.version);
    return { data: dataRowAnswer(service, replaceRow(service, access, row, body.data)) };
  },

  deleteDataStoreRow({ user, path, query, store }) {
    const access = tableThroughApp(store, user, query.app_id, path);
    const row = changeableRowFor(store, access, path.row_id);
    // Unlike a replacement, a deletion may leave the version out, and then removes the row
    // whatever has changed in it.
    if (query.version !== undefined) checkVersion(row, query.version);
    dataRowsOf(store).remove(row);
    return { data: null };
  },
});

/**
 * Goes over the table's rows directly and not through readableRows, so the count doesn't depend on
 * what the access lets the person read.
 */
function ownRows({ store }: ServiceContext, access: TableAccess): DataRowRecord[] {
  return dataRowsOf(store)
    .list(access.table.id)
    .filter((row) => isOwnRow(access, row));
}

/**
 * The limit is counted from own, which the caller has to have just read for the same table and
 * person; it isn't looked up again here.
 */
function addRow(
  { store, clock }: ServiceContext,
  access: TableAccess,
  own: readonly DataRowRecord[],
  data: Record<string, unknown>,
  idempotency_key: string | null,
): DataRowRecord {
  checkMayAdd(access);
  const { table, person } = access;
  // The new row isn't among own yet, hence the comparison with >=: with a limit of 3, two own rows
  // let a third in, and three refuse a fourth. Null means no limit.
  if (table.max_rows_per_person !== null && own.length >= table.max_rows_per_person) {
    const rows = table.max_rows_per_person === 1 ? "one row" : `${table.max_rows_per_person} rows`;
    throw new ServiceError(409, `Each person has at most ${rows} in "${table.name}"`, { code: "row_limit" });
  }
  const size = checkRow(table, data, dataRowsOf(store).list(table.id));
  const now = clock.iso();
  // Owner and editor start out as the same person; replaceRow later changes the editor and leaves
  // the owner.
  return dataRowsOf(store).put({
    id: createId("row"),
    organization_id: table.organization_id,
    table_id: table.id,
    data,
    size,
    version: 1,
    user_id: person.id,
    editor_id: person.id,
    schema_version: table.schema_version,
    idempotency_key,
    created_at: now,
    updated_at: now,
  });
}

function replaceRow(
  { store, clock }: ServiceContext,
  { table, person }: TableAccess,
  row: DataRowRecord,
  data: Record<string, unknown>,
): DataRowRecord {
  // The row being replaced is left out, so that checkRow doesn't hold its old content against the
  // new.
  const others = dataRowsOf(store)
    .list(table.id)
    .filter(({ id }) => id !== row.id);
  // The data is replaced whole, not merged, so keys missing from the new data are gone. Id, owner,
  // creation time and idempotency key carry over from the old row, while the schema version moves
  // to the table's present one.
  return dataRowsOf(store).put({
    ...row,
    data,
    size: checkRow(table, data, others),
    version: row.version + 1,
    editor_id: person.id,
    schema_version: table.schema_version,
    updated_at: clock.iso(),
  });
}

/** Refuses a change of what somebody else has changed meanwhile. */
function checkVersion({ version }: DataRowRecord, expected: number): void {
  // If a client read version 3 and somebody else has since made it 4, sending 3 gets a 409 that
  // carries 4, so the client can tell how far it is behind.
  if (version === expected) return;
  throw new ServiceError(409, "This row has changed meanwhile", {
    code: "version_conflict",
    data: { pointer: null, version },
  });
}

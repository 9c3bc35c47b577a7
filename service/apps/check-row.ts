import { Ajv2020, type ErrorObject, type ValidateFunction } from "ajv/dist/2020.js";
import addFormats from "ajv-formats";
import { ServiceError } from "../contract/service-error";
import type { DataRowRecord, DataTableRecord } from "../records/data-stores";

/** Tables are held in memory while they are used: an app that adds rows without end must not take it all. */
const LARGEST_ROW_BYTES = 256 * 1024;
const LARGEST_TABLE_BYTES = 100_000_000;
/** What each row takes besides its content. */
const ROW_BYTES = 1000;

/** The database reads nothing that is nested deeper than a thousand levels. */
const DEEPEST_ROW = 100;

const checks = new WeakMap<object, ValidateFunction>();
const schemas = new Ajv2020({ strict: false });
addFormats.default(schemas);

/**
 * Refuses a row that doesn't look as its table wants it, or for which there is no room beside the others. The app is told
 * at which place of the row. Answers how much the row takes.
 */
export function checkRow(
  { name, json_schema }: DataTableRecord,
  data: Record<string, unknown>,
  others: readonly DataRowRecord[],
): number {
  if (isDeeper(data, DEEPEST_ROW)) {
    const limit = `A row has at most ${DEEPEST_ROW} levels`;
    throw new ServiceError(422, limit, { code: "invalid_row", data: { pointer: "" } });
  }
  const bytes = Buffer.byteLength(JSON.stringify(data));
  if (bytes > LARGEST_ROW_BYTES) {
    const limit = `A row has at most ${LARGEST_ROW_BYTES / 1024} KB`;
    throw new ServiceError(413, limit, { code: "row_too_large", data: { pointer: "" } });
  }
  checkSchema(json_schema, data);
  const size = bytes + ROW_BYTES;
  const taken = others.reduce((total, row) => total + (row.size ?? ROW_BYTES), 0);
  if (taken + size > LARGEST_TABLE_BYTES) {
    throw new ServiceError(409, `"${name}" is full`, { code: "table_full" });
  }
  return size;
}

function isDeeper(value: unknown, levels: number): boolean {
  if (typeof value !== "object" || value === null) return false;
  return levels === 0 || Object.values(value).some((each) => isDeeper(each, levels - 1));
}

function checkSchema(json_schema: DataTableRecord["json_schema"], data: Record<string, unknown>): void {
  if (!json_schema) return;
  const check = checks.get(json_schema) ?? schemas.compile(json_schema);
  checks.set(json_schema, check);
  if (check(data)) return;
  const pointer = placeOf(check.errors?.[0]);
  const detail = `${pointer.slice(1).replaceAll("/", ".") || "The row"} ${check.errors?.[0]?.message ?? "isn't right"}`;
  throw new ServiceError(422, detail, { code: "invalid_row", data: { pointer } });
}

/** Of a field that is missing, the place where it would stand. */
function placeOf(error: ErrorObject | undefined): string {
  if (!error) return "";
  const missing = error.keyword === "required" ? `/${error.params.missingProperty}` : "";
  return error.instancePath + missing;
}

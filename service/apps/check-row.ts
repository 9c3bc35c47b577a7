import { Ajv2020, type ErrorObject, type ValidateFunction } from "ajv/dist/2020.js";
import addFormats from "ajv-formats";
import { ServiceError } from "../contract/service-error";
import type { DataTableRecord } from "../records/data-stores";

/** Tables are held in memory while they are used. */
const LARGEST_ROW_BYTES = 256 * 1024;

const checks = new WeakMap<object, ValidateFunction>();
const schemas = new Ajv2020({ strict: false });
addFormats.default(schemas);

/** Refuses a row that doesn't look as its table wants it. The app is told at which place of the row. */
export function checkRow({ json_schema }: DataTableRecord, data: Record<string, unknown>): void {
  if (Buffer.byteLength(JSON.stringify(data)) > LARGEST_ROW_BYTES) {
    const limit = `A row has at most ${LARGEST_ROW_BYTES / 1024} KB`;
    throw new ServiceError(413, limit, { code: "row_too_large", data: { pointer: "" } });
  }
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

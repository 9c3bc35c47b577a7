import type { JsonObject } from "@/host/computer-use/driver/driver-connection";

export function isJsonObject(value: unknown): value is JsonObject {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/** Null for whatever isn't the text of an object. */
export function readJsonObject(json: string): JsonObject | null {
  try {
    const value: unknown = JSON.parse(json);
    return isJsonObject(value) ? value : null;
  } catch {
    return null;
  }
}

/** Whether it can be the number of a process or a window. */
export function isSystemId(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) > 0;
}

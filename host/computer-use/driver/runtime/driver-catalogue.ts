import type { DriverTool, JsonObject } from "../driver-connection";

/** The tools of a driver's catalogue, from its JSON text. Throws unless each can be offered as it is. */
export function readDriverTools(json: string): readonly DriverTool[] {
  const catalogue: unknown = JSON.parse(json);
  const tools = isObject(catalogue) && "tools" in catalogue ? catalogue.tools : catalogue;
  if (!Array.isArray(tools) || tools.length === 0) throw new Error("Cua Driver returned no tool catalog");
  if (!tools.every(isTool)) throw new Error("Cua Driver returned an invalid tool catalog");
  const names = new Set(tools.map(({ name }) => name));
  if (names.has("") || names.size < tools.length) {
    throw new Error("Cua Driver returned duplicate or empty tool names");
  }
  return tools;
}

function isTool(value: unknown): value is DriverTool {
  return (
    isObject(value) &&
    typeof value.name === "string" &&
    typeof value.description === "string" &&
    isObject(value.inputSchema)
  );
}

function isObject(value: unknown): value is JsonObject {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

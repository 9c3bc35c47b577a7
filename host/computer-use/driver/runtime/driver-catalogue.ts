import { isRecord } from "@/shared/plain-values";
import type { DriverTool } from "../driver-connection";

/** The tools of a driver's catalogue, from its JSON text. Throws unless each can be offered as it is. */
export function readDriverTools(json: string): readonly DriverTool[] {
  const catalogue: unknown = JSON.parse(json);
  const tools = isRecord(catalogue) && "tools" in catalogue ? catalogue.tools : catalogue;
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
    isRecord(value) &&
    typeof value.name === "string" &&
    typeof value.description === "string" &&
    isRecord(value.inputSchema)
  );
}

import type { McpTool } from "@/api/types";
import { collection, type StoredRecord } from "../store/store";

/** What an MCP server last said of itself, under the id of the connection through which it was asked. */
export interface McpDescription extends StoredRecord {
  readonly instructions: string | null;
  readonly tools: readonly DescribedTool[];
  /** When the list of tools last changed. */
  readonly tools_changed_at: string;
  readonly asked_at: number;
}

export interface DescribedTool extends McpTool {
  /** The JSON schema of what it takes. */
  readonly input_schema: Readonly<Record<string, unknown>>;
}

export const mcpDescriptions = collection<McpDescription>("mcp-descriptions");

import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";

/** The name of the MCP server by which a change reaches its system. */
export function outsideName(card: CardFields): string {
  return card.read("mcp_server_name") || card.item.target_system || "MCP";
}

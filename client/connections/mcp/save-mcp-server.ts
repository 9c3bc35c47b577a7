import type { McpServerWrite } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { checkedLink } from "@/client/core/links/checked-link";
import {
  connectionListingQueries,
  ownedSharesQueries,
} from "@/client/things/connection/connection-listing-queries";

/**
 * Adds an MCP server, or changes the one of the given id. A server that wants a sign-in first has its page opened.
 * @returns Whether the server can be used now.
 */
export async function saveMcpServer(body: McpServerWrite, serverId?: string): Promise<boolean> {
  const { data, error } = serverId
    ? await apiClient.PATCH("/mcp/servers/{server_id}", { params: { path: { server_id: serverId } }, body })
    : await apiClient.POST("/mcp/servers", { body });
  if (error) throw error;
  // Also before a sign-in: where the browser holds its page back, the new card leads there.
  void appQueryClient.invalidateQueries(connectionListingQueries);
  if (serverId) void appQueryClient.invalidateQueries(ownedSharesQueries);
  const { connected, redirect_url: address } = data.data;
  if (connected || !address) return true;
  const { href } = checkedLink(address);
  if (href) window.open(href, "_blank", "noopener,noreferrer");
  return false;
}

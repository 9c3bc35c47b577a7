/*
 * Puts the server's name and a note that most people can ignore this above `McpServerDetails`,
 * which receives the whole server and renders the actual details.
 */
import type { McpServer } from "@/api/types";
import { McpServerDetails } from "@/client/connections/mcp/details/mcp-server-details";

/** How an MCP server is reached and what it offers. */
export function McpTechnicalDetails({ mcpServer }: { readonly mcpServer: McpServer }) {
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <div className="text-sm">
        <p>For {mcpServer.name}.</p>
        <p className="text-secondary-foreground text-xs italic">
          You probably don't need this. It's here for the curious and for debugging.
        </p>
      </div>
      <McpServerDetails mcpServer={mcpServer} />
    </div>
  );
}

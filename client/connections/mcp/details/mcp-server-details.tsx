import type { McpServer } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { MINUTE_MS } from "@/shared/durations";
import { McpServerConnectionSection } from "./mcp-server-connection-section";
import { McpServerInstructions } from "./mcp-server-instructions";
import { McpToolList } from "./mcp-tool-list";

/** As long another look at the same server costs no request. */
const FRESH_MS = MINUTE_MS;

/** How an MCP server is reached, what it tells models about itself and which tools it offers. */
export function McpServerDetails({ mcpServer }: { readonly mcpServer: McpServer }) {
  return (
    <section aria-label="Technical details" className="flex min-w-0 flex-col gap-5 text-sm">
      <McpServerConnectionSection mcpServer={mcpServer} />
      <DescribedServer serverId={mcpServer.id} />
    </section>
  );
}

/** What the server itself says. */
function DescribedServer({ serverId }: { readonly serverId: string }) {
  const { data, isPending } = useApiQuery(
    "get",
    "/mcp/servers/{server_id}/details",
    { params: { path: { server_id: serverId } } },
    { staleTime: FRESH_MS },
  );
  if (isPending) {
    return (
      <div role="status" aria-label="Loading" className="flex flex-col gap-2">
        <Skeleton className="h-3 w-24" />
        <Skeleton className="h-9 w-full" />
        <Skeleton className="h-9 w-full" />
      </div>
    );
  }
  const details = data?.data;
  if (!details) return <p className="text-secondary-foreground">Couldn't load MCP server details.</p>;
  return (
    <>
      {details.instructions && <McpServerInstructions instructions={details.instructions} />}
      <McpToolList details={details} />
    </>
  );
}

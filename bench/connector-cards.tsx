/*
 * Mounts the grid of connections on its own, cut to 60 cards, with a button beside it that starts
 * the polling for a single connector. Both live under one query client and the tooltip provider,
 * outside the rest of the app.
 */
import "@/client/styles/global.css";
import { QueryClientProvider, useQuery } from "@tanstack/react-query";
import { createRoot } from "react-dom/client";
import { ConnectionsGrid } from "@/client/connections/page/grid/connections-grid";
import { appQueryClient } from "@/client/core/api/queries";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { userConnectionsQuery } from "@/client/things/connection/connection-queries";
import { useUserIntegrationConnection } from "@/client/things/connection/use-integration-connection";

const CARDS = 60;

/** The cards as the connectors' page shows them, each of which follows its own system. */
function Cards() {
  // Until the first answer data is undefined: the grid then gets an empty list and is told that it
  // is loading.
  const { data } = useQuery(userConnectionsQuery);
  const { startConnectionStatusPolling } = useUserIntegrationConnection("system_0");
  return (
    <>
      <button type="button" onClick={startConnectionStatusPolling}>
        Go off to connect one
      </button>
      <ConnectionsGrid
        connections={data?.data.slice(0, CARDS) ?? []}
        cardOpens="dialog"
        isLoading={!data}
        activeFilter="all"
      />
    </>
  );
}

const root = document.getElementById("root");
// Stops at once rather than leaving an empty page to be measured.
if (!root) throw new Error("The page has no place for the cards");
createRoot(root).render(
  <QueryClientProvider client={appQueryClient}>
    <TooltipProvider>
      <Cards />
    </TooltipProvider>
  </QueryClientProvider>,
);

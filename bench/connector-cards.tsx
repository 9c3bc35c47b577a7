import "@/client/styles/global.css";
import { QueryClientProvider } from "@tanstack/react-query";
import { createRoot } from "react-dom/client";
import { ConnectionLogo } from "@/client/connections/cards/connection-logo";
import { ConnectorCard, ConnectorCardMark, CoverButton } from "@/client/connections/cards/connector-card";
import { useUserIntegrationConnection } from "@/client/connections/model/use-integration-connection";
import { appQueryClient } from "@/client/core/api/queries";
import { CardGrid } from "@/client/kit/basics/card";

const CARDS = 60;

/** Each follows its own system, as if its owner had gone off to connect it. */
function WatchingCard({ system }: { readonly system: string }) {
  const { connection, startConnectionStatusPolling, isLoading } = useUserIntegrationConnection(system);
  return (
    <ConnectorCard
      cover={<CoverButton label={system} onClick={startConnectionStatusPolling} />}
      logo={connection && <ConnectionLogo connection={connection} />}
      title={connection?.name}
      subtitle={connection?.description}
    >
      <ConnectorCardMark isLoading={isLoading} isConnected={connection?.connected === true} />
    </ConnectorCard>
  );
}

const root = document.getElementById("root");
if (!root) throw new Error("The page has no place for the cards");
createRoot(root).render(
  <QueryClientProvider client={appQueryClient}>
    <CardGrid>
      {Array.from({ length: CARDS }, (_, index) => `system_${index}`).map((system) => (
        <WatchingCard key={system} system={system} />
      ))}
    </CardGrid>
  </QueryClientProvider>,
);

import { useEffect } from "react";
import type { Connection } from "@/api/types";
import { connectFlow } from "@/client/connections/model/integration-utils";
import { useApiQuery } from "@/client/core/api/queries";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import type { RunnerConnection } from "./runner-game-state";

/** For whoever has no connections: a game needs something to catch. */
const KNOWN_TOOLS: readonly RunnerConnection[] = ["slack", "linear", "github", "discord", "microsoft_teams"]
  .map(resourceSource)
  .flatMap(({ name, logoUrl }) => (logoUrl ? { name, logoUrl } : []));

const NOTHING: readonly RunnerConnection[] = [];

/** The logos that fly, loaded before they are seen. None while nobody knows which. */
export function useRunnerConnections(): readonly RunnerConnection[] {
  const query = { flow: connectFlow, first: 100 };
  const { data, isLoading } = useApiQuery("get", "/connections", { params: { query } });
  const own = data?.data.map(toRunnerConnection) ?? NOTHING;
  const connections = isLoading ? NOTHING : own.length > 0 ? own : KNOWN_TOOLS;
  useEffect(() => {
    for (const { logoUrl } of connections) new Image().src = logoUrl;
  }, [connections]);
  return connections;
}

function toRunnerConnection({ name, logo_url }: Connection): RunnerConnection {
  return { name, logoUrl: logo_url || mcpLogoUrl };
}

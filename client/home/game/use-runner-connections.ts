/*
 * Fetches up to 100 connections, reduces each to a name and a logo address, and has the browser
 * load the images ahead of their flight. Until an answer is there the list is empty, and the game
 * spawns nothing.
 */
import { useEffect } from "react";
import type { Connection } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { connectFlow } from "@/client/things/connection/integration-utils";
import type { RunnerConnection } from "./runner-game-state";

const NOTHING: readonly RunnerConnection[] = [];

/** The logos that fly, loaded before they are seen. Whoever has no connections runs in peace. */
export function useRunnerConnections(): readonly RunnerConnection[] {
  const query = { flow: connectFlow, first: 100 };
  const { data } = useApiQuery("get", "/connections", { params: { query } });
  const connections = data?.data.map(toRunnerConnection) ?? NOTHING;
  useEffect(() => {
    for (const { logoUrl } of connections) new Image().src = logoUrl;
  }, [connections]);
  return connections;
}

function toRunnerConnection({ name, logo_url }: Connection): RunnerConnection {
  // An empty address falls back to the general logo too, which `??` would let through.
  return { name, logoUrl: logo_url || mcpLogoUrl };
}

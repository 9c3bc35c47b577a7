import type { OrgConnectionData } from "@/api/types";
import type { ServiceContext } from "../../context";
import { connectionAccounts } from "../../records/connection-accounts";
import { connectorSetting } from "../../records/connector-settings";
import { mcpServers } from "../../records/mcp-servers";
import type { Person } from "../../records/people";
import { findConnector } from "../catalogue";
import { disabledReason } from "../connection-answers";
import type { OauthProvider } from "./oauth-client";
import { connectorProvider, serverProvider } from "./oauth-providers";

type InstallationType = OrgConnectionData["type"];

/** What a sign-in elsewhere is for: somebody's own account, a tool for everyone, or a server that they added. */
export type ConnectTarget =
  | { readonly kind: "account"; readonly key: string; readonly connectionId: string | null }
  | { readonly kind: "installation"; readonly key: string; readonly type: InstallationType }
  | { readonly kind: "server"; readonly id: string };

/** The names that connect addresses have for what admins install, with the connector behind them. */
const INSTALLATIONS: Readonly<Record<string, readonly [key: string, type: InstallationType]>> = {
  linear: ["linear", "linear"],
  slack: ["slack", "slack"],
  discord: ["discord", "discord"],
  teams: ["microsoft_teams", "microsoft_teams"],
  github: ["github", "github_installation"],
  zoom: ["zoom", "zoom"],
};

export function readTarget(name: string, query: URLSearchParams): ConnectTarget | undefined {
  if (query.get("type") === "user") {
    const connector = findConnector(name);
    if (connector?.setup.kind !== "sign_in") return undefined;
    return { kind: "account", key: connector.key, connectionId: query.get("connection_id") };
  }
  const [key, type] = INSTALLATIONS[name] ?? [];
  return key && type ? { kind: "installation", key, type } : undefined;
}

/** What a target is called, and where the sign-in happens; or why this person can't connect it. */
type ConnectPlan =
  | { readonly name: string; readonly provider: OauthProvider; readonly refusal?: undefined }
  | { readonly name: string; readonly refusal: string };

export function planConnect(service: ServiceContext, person: Person, target: ConnectTarget): ConnectPlan {
  if (target.kind === "server") return planServer(service, person, target.id);
  const connector = findConnector(target.key);
  const name = connector?.name ?? target.key;
  if (target.kind === "installation" && person.role !== "admin") {
    return { name, refusal: `Only admins can connect ${name} for the whole organization.` };
  }
  if (target.kind === "account") {
    const setting = connectorSetting(service.store, person.organization_id, target.key);
    if (!setting.is_enabled) return { name, refusal: disabledReason(name, setting.disabled_reason) };
    const account = target.connectionId && connectionAccounts(service.store).get(target.connectionId);
    if (account && account.user_id !== person.id) {
      return { name, refusal: "This account belongs to somebody else." };
    }
  }
  return { name, provider: connectorProvider(service, target.key) };
}

/** Everyone who may use the server does so with what its creator signed in with, so nobody else does it for them. */
function planServer(service: ServiceContext, person: Person, id: string): ConnectPlan {
  const server = mcpServers(service.store).get(id);
  if (server?.creator_id !== person.id) {
    return { name: "This server", refusal: "This server is gone, or it belongs to somebody else." };
  }
  const provider = serverProvider(service, server);
  if (provider) return { name: server.name, provider };
  return { name: server.name, refusal: "Its OAuth2 client isn't complete. Edit the server in Korvel first." };
}

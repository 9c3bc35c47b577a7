/*
 * Turns what a sign-in brought into a stored connection: one person's account, an organization's
 * installation, or the token of a server that has its record already. The target's kind picks the
 * path. The account and installation paths first look for a record that this sign-in renews and
 * settle its id, because the token is encrypted with that id and currentToken decrypts it with the
 * same one. Then they write the record and bring what hangs on it, such as channels or calendars,
 * up to date.
 */
import type { OrgConnectionData } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../../context";
import { recordAuditEvent } from "../../records/audit-events";
import { removeChannelsOf } from "../../records/channels";
import { accountsOf, connectionAccounts } from "../../records/connection-accounts";
import { startRefresh } from "../../records/indexed-data";
import { mcpServers } from "../../records/mcp-servers";
import { type OrgConnectionRecord, orgConnections, orgConnectionsOf } from "../../records/org-connections";
import type { Person } from "../../records/people";
import { addSampleChannels } from "../../samples/sample-channels";
import { fillCalendar } from "../../samples/sample-events";
import { firstCalendars } from "../calendars";
import { findConnector } from "../catalogue";
import { takeLeftShares } from "../left-shares";
import type { ConnectTarget } from "./connect-target";
import type { OauthGrant } from "./oauth-client";
import { encryptToken } from "./sign-in-token";

/** Keeps what a sign-in elsewhere brought. The same account again takes the place of what was there. */
export function storeGrant(
  service: ServiceContext,
  person: Person,
  target: ConnectTarget,
  grant: OauthGrant,
): void {
  switch (target.kind) {
    case "account":
      storeAccount(service, person, target, grant);
      break;
    case "installation":
      storeInstallation(service, person, target, grant);
      break;
    case "server": {
      const encrypted_token = encryptToken(service, target.id, grant);
      // A patch leaves the server's other fields alone. Clearing the trouble along with the new
      // token makes serverAnswer stop offering its creator another sign-in.
      mcpServers(service.store).patch(target.id, { encrypted_token, trouble: null });
    }
  }
}

const ID_PREFIXES = { mcp: "mcp_oat", pipedream: "oauth_acc", native: "native" } as const;

function storeAccount(
  service: ServiceContext,
  person: Person,
  { key, connectionId }: Extract<ConnectTarget, { kind: "account" }>,
  grant: OauthGrant,
): void {
  const { store, clock } = service;
  const { account, workspace } = grant;
  const setup = findConnector(key)?.setup;
  if (setup?.kind !== "sign_in") return;
  // The label is also half of what tells accounts apart below, so this order matters: an email
  // comes before a name, and null remains when the provider tells nothing.
  const label = account?.email ?? account?.name ?? workspace?.name ?? null;
  const mine = accountsOf(store, person.id).filter(({ connector_key }) => connector_key === key);
  // The id from the connect address wins, but it is sought among this person's own accounts of
  // this connector, so any other id finds nothing. Otherwise label and workspace name must both
  // match: the same email in a second workspace becomes a second account, while two sign-ins that
  // name neither count as the same one.
  const known =
    mine.find(({ id }) => id === connectionId) ??
    mine.find((other) => other.label === label && other.workspace?.name === workspace?.name);
  const id = known?.id ?? createId(ID_PREFIXES[setup.data]);
  const isCalendar = key === "google_calendar" || key === "outlook_calendar";
  // Calendars stand before the known record, so an account that has some keeps its choice when it
  // reconnects. What stands after it replaces the old values, including the label and the token.
  const connected = connectionAccounts(store).put({
    ...(isCalendar && { calendars: firstCalendars(label ?? "Calendar") }),
    ...known,
    id,
    organization_id: person.organization_id,
    user_id: person.id,
    connector_key: key,
    connected_at: clock.iso(),
    label,
    account: account ?? null,
    workspace: workspace?.name ? { name: workspace.name, url: workspace.url ?? null } : null,
    trouble: null,
    encrypted_credentials: encryptToken(service, id, grant),
  });
  takeLeftShares(store, connected);
  if (isCalendar) fillCalendar(service, person);
}

/** Of other tools an organisation has one workspace: another one takes its place. */
const SEVERAL: ReadonlySet<OrgConnectionData["type"]> = new Set(["slack", "github_installation"]);

function storeInstallation(
  service: ServiceContext,
  person: Person,
  { key, type }: Extract<ConnectTarget, { kind: "installation" }>,
  grant: OauthGrant,
): void {
  const { store, clock } = service;
  const { workspace } = grant;
  const name = workspace?.name ?? findConnector(key)?.name ?? key;
  const others = orgConnectionsOf(store, person.organization_id).filter(({ data }) => data.type === type);
  const same = others.find(({ data }) => workspaceName(data) === name);
  // For a type outside SEVERAL, a differently named workspace takes over the existing record and
  // its id. A second Slack workspace gets a record of its own instead.
  const known = same ?? (SEVERAL.has(type) ? undefined : others[0]);
  const id = known?.id ?? createId("connection");
  // A known Slack workspace keeps its flag. A new one becomes the default only if the organization
  // has no other: the first gets true, the second false.
  const isDefault = known?.data.type === "slack" ? known.data.is_default : others.length === 0;
  const now = clock.iso();
  // When the record is known, its creation time and creator win over the two values before it,
  // while the authorization time is always new.
  const connection: OrgConnectionRecord = {
    created_at: now,
    creator_id: person.id,
    ...known,
    id,
    authorized_at: now,
    organization_id: person.organization_id,
    name: findConnector(key)?.name ?? name,
    trouble: null,
    encrypted_credentials: encryptToken(service, id, grant),
    data: installationData(type, id, name, workspace?.url ?? null, isDefault ?? false),
  };
  store.transaction(() => {
    // A workspace that took over another's id would inherit the channels of the old one, so they
    // go first. The same workspace again keeps its channels. The transaction keeps channels and
    // record in step.
    if (!same) {
      removeChannelsOf(store, id);
      addSampleChannels(store, connection);
    }
    orgConnections(store).put({ ...connection, ...startRefresh(service, connection) });
  });
  recordAuditEvent(service, "channel_connected", person, { connection_id: id, channel: connection.name });
}

function installationData(
  type: OrgConnectionData["type"],
  id: string,
  name: string,
  url: string | null,
  isDefault: boolean,
): OrgConnectionData {
  switch (type) {
    case "slack":
      return { type, organization_name: name, organization_url: url, is_default: isDefault };
    case "github_installation":
      return { type, login: name, organization_url: url };
    case "microsoft_teams":
      return { type, tenant_id: id, tenant_name: name };
    case "zoom":
      return { type, account_id: id, account_name: name };
    case "ingress_email":
      return { type };
    default:
      return { type, organization_name: name, organization_url: url };
  }
}

/**
 * Reads back the name from the field where installationData put it. The two switches have to
 * agree, or a workspace that signs in again isn't recognized and is treated as another one.
 */
function workspaceName(data: OrgConnectionData): string | null | undefined {
  switch (data.type) {
    case "github_installation":
      return data.login;
    case "microsoft_teams":
      return data.tenant_name;
    case "zoom":
      return data.account_name;
    case "ingress_email":
      return null;
    default:
      return data.organization_name;
  }
}

import type { McpServer, McpServerWrite } from "@/api/types";
import { entriesOf, type KeyValueEntry, valuesOf } from "./key-value-entries";

/** Reached at an address, or started from a command line. */
export type McpServerKind = "remote" | "stdio";

/** A client that somebody registered for Korvel at the server's own sign-in. */
export interface OauthClientForm {
  readonly isOn: boolean;
  readonly clientId: string;
  /** Empty keeps the stored one. */
  readonly clientSecret: string;
  readonly authorizationEndpoint: string;
  readonly tokenEndpoint: string;
  readonly scopes: string;
}

export interface McpServerForm {
  readonly kind: McpServerKind;
  readonly name: string;
  readonly url: string;
  readonly command: string;
  readonly description: string;
  readonly headers: readonly KeyValueEntry[];
  readonly variables: readonly KeyValueEntry[];
  readonly isSharedWithOrg: boolean;
  readonly oauth: OauthClientForm;
}

/** A new server. A listed one brings what its listing knows. */
export function newServerForm(listed: McpServer | undefined, kind: McpServerKind): McpServerForm {
  return {
    kind,
    name: listed?.name ?? "",
    // Made from what is typed as the store.
    url: listed?.url_template ? "" : (listed?.url ?? ""),
    command: "",
    description: "",
    headers: entriesOf(listed?.custom_headers),
    variables: entriesOf(listed?.custom_env),
    isSharedWithOrg: false,
    oauth: oauthFormOf(undefined),
  };
}

/** A server as it stands. */
export function serverFormOf(server: McpServer): McpServerForm {
  return {
    kind: server.protocol === "stdio" ? "stdio" : "remote",
    name: server.name,
    url: server.url ?? "",
    command: server.command ?? "",
    description: server.description_custom ?? "",
    headers: entriesOf(server.custom_headers),
    variables: entriesOf(server.custom_env),
    isSharedWithOrg: server.shared_with_org ?? true,
    oauth: oauthFormOf(server),
  };
}

function oauthFormOf(server: McpServer | undefined): OauthClientForm {
  return {
    isOn: Boolean(server?.custom_oauth_client_id),
    clientId: server?.custom_oauth_client_id ?? "",
    clientSecret: "",
    authorizationEndpoint: server?.custom_oauth_authorization_endpoint ?? "",
    tokenEndpoint: server?.custom_oauth_token_endpoint ?? "",
    scopes: server?.custom_oauth_scopes ?? "",
  };
}

export function isServerComplete({ kind, name, url, command }: McpServerForm): boolean {
  return name.trim() !== "" && (kind === "stdio" ? command : url).trim() !== "";
}

/** Some remote servers take their settings as environment variables in place of headers. */
export function takesVariables(kind: McpServerKind, server: McpServer | undefined): boolean {
  return kind === "stdio" || server?.configured_by_env === true;
}

/** What is sent for a new server. */
export function newServerBody(form: McpServerForm, listed: McpServer | undefined): McpServerWrite {
  const common = {
    name: form.name.trim(),
    shared_with_org: form.isSharedWithOrg,
    description_custom: form.description.trim() || null,
  };
  if (form.kind === "stdio") {
    return { ...common, command: form.command.trim(), custom_env: valuesOf(form.variables) };
  }
  const remote = { ...common, listing_id: listed?.listing_id ?? null, url: form.url.trim() };
  return takesVariables(form.kind, listed)
    ? { ...remote, custom_env: valuesOf(form.variables) }
    : { ...remote, custom_headers: valuesOf(form.headers), ...oauthFields(form.oauth, false) };
}

/**
 * What is sent for a changed server: its name, and what was changed since the form opened. The rest stays as the service
 * has it.
 */
export function changedServerBody(form: McpServerForm, opened: McpServer, { name } = opened): McpServerWrite {
  const stored = serverFormOf(opened);
  const isChanged = (field: keyof McpServerForm) =>
    JSON.stringify(form[field]) !== JSON.stringify(stored[field]);
  return {
    name: isChanged("name") ? form.name.trim() : name,
    ...(isChanged("isSharedWithOrg") && { shared_with_org: form.isSharedWithOrg }),
    ...(isChanged("description") && { description_custom: form.description.trim() || null }),
    ...(isChanged("headers") && { custom_headers: valuesOf(form.headers) }),
    ...(isChanged("variables") && { custom_env: valuesOf(form.variables) }),
    ...(isChanged("oauth") && oauthFields(form.oauth, stored.oauth.isOn)),
  };
}

function oauthFields(oauth: OauthClientForm, hadClient: boolean): Partial<McpServerWrite> {
  if (oauth.isOn) {
    return {
      custom_oauth_client_id: oauth.clientId.trim() || null,
      custom_oauth_authorization_endpoint: oauth.authorizationEndpoint.trim() || null,
      custom_oauth_token_endpoint: oauth.tokenEndpoint.trim() || null,
      custom_oauth_scopes: oauth.scopes.trim() || null,
      ...(oauth.clientSecret !== "" && { custom_oauth_client_secret: oauth.clientSecret.trim() || null }),
    };
  }
  if (!hadClient) return {};
  return {
    custom_oauth_client_id: null,
    custom_oauth_client_secret: null,
    custom_oauth_authorization_endpoint: null,
    custom_oauth_token_endpoint: null,
    custom_oauth_scopes: null,
  };
}

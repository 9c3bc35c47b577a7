/*
 * Adds, changes, removes and describes the MCP servers that people connect by URL. A written body
 * is first merged with the stored record by writtenFields, then the server is asked for its
 * description, and its answer decides whether it is usable, needs a sign-in or is marked with
 * trouble. A new server is stored only after that exchange, a changed one before it, with the
 * outcome patched in afterwards. Both end in saveResult, which tells the client whether a sign-in
 * is still due and where.
 */
import { isDeepStrictEqual } from "node:util";
import type { McpServerWrite } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { findConnector } from "../connections/catalogue";
import { mcpServerAnswer, serverConnectAddress } from "../connections/connection-answers";
import { serversFor } from "../connections/connection-entries";
import { findConnectionSource, serverSource } from "../connections/connection-source";
import { McpFailure } from "../connections/mcp/ask-mcp-server";
import { describeServer, readDescription } from "../connections/mcp/describe-server";
import { findOauth } from "../connections/mcp/find-oauth";
import { mcpEndpoint } from "../connections/mcp/mcp-endpoint";
import { checkHeaders, checkVariables, storeValues } from "../connections/mcp/secret-values";
import { refuseDisabled } from "../connections/refuse-disabled";
import { removeConnection } from "../connections/remove-connection";
import { checkTypedAddress } from "../connections/typed-fetch";
import type { ServiceContext } from "../context";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { type McpOauthClient, type McpServerRecord, mcpServers as servers } from "../records/mcp-servers";
import { canUseServer, managedServerFor } from "../rights/connections";
import { encrypt } from "../store/encryption";
import { type OperationRequest, operations } from "./operations";

/** The service reaches servers over the network. It starts no programs that somebody names. */
const POLICY = { remote_enabled: true, stdio_enabled: false };

export const mcpServers = operations({
  getCustomMcpServerPolicy: () => ({ data: POLICY }),

  listMcpServers: ({ user, store, service }) => ({
    data: serversFor(store, user).map((server) => mcpServerAnswer(service, server, user)),
  }),

  async createMcpServer(request) {
    const { user, body, store, service } = request;
    // Even an empty command is refused; only a body that leaves it out gets further.
    if (body.command !== undefined) throw forbidden("Servers that start from a command can't be added here");
    const connector = findConnector(body.listing_id);
    refuseDisabled(store, user.organization_id, connector);
    const url = checkTypedAddress(body.url ?? "", "The server's URL");
    // The id is made before the record, because the secrets in writtenFields are stored and
    // encrypted with it.
    const id = createId("mcp_s");
    const server: McpServerRecord = {
      id,
      organization_id: user.organization_id,
      creator_id: user.id,
      created_at: service.clock.iso(),
      listing_id: connector?.key ?? null,
      url,
      command: null,
      encrypted_token: null,
      trouble: null,
      ...writtenFields(service, id, undefined, body),
    };
    // With a typed OAuth client the sign-in has to come first, so the server isn't asked yet.
    // Otherwise meetServer may throw, and then nothing has been stored.
    const signedIn = server.oauth ? server : await meetServer(service, server);
    servers(store).put(signedIn);
    return { data: saveResult(request, signedIn) };
  },

  async updateMcpServer(request) {
    const { user, path, body, store, service } = request;
    // The URL and command may be sent back unchanged, as a form does that submits all its fields.
    // A different one ends here, before anything is written.
    const server = managedServerFor(store, user, path.server_id);
    // Its keys were entered for that place, maybe by somebody else.
    if (body.url !== undefined && body.url.trim() !== server.url) {
      throw new ServiceError(409, "To use a different URL, add a new MCP server.");
    }
    if (body.command !== undefined && body.command.trim() !== server.command) {
      throw new ServiceError(409, "To use a different command, add a new MCP server.");
    }
    // Works out all fields without touching the stored record, so the refusal below leaves it as
    // it was. The OAuth clients are compared by content, since writtenOauth may build a new object
    // with the same values.
    const fields = writtenFields(service, server.id, server, body);
    // Its creator signs in there, and everybody's calls use what that brings.
    if (server.creator_id !== user.id && !isDeepStrictEqual(fields.oauth, server.oauth)) {
      throw forbidden("Only the person who added this server can change its sign-in");
    }
    // What the sign-in brought is sent to the token endpoint, and only to the one that gave it.
    const keepsSignIn =
      fields.oauth?.client_id === server.oauth?.client_id &&
      fields.oauth?.token_endpoint === server.oauth?.token_endpoint;
    // New scopes alone keep the token; another client ID or token endpoint drops it, and the
    // creator has to sign in again. Without an OAuth client before and after, both sides are
    // undefined and count as the same.
    const changed = { ...server, ...fields, ...(!keepsSignIn && { encrypted_token: null }) };
    // Stored before the server is asked, so the change holds whatever the server answers.
    servers(store).put(changed);
    const isAskedAnew =
      body.custom_headers !== undefined ||
      body.custom_env !== undefined ||
      !isDeepStrictEqual(fields.oauth, server.oauth);
    // A new name, description or sharing doesn't affect how the server answers, so it isn't
    // contacted for these.
    if (!isAskedAnew) return { data: saveResult(request, changed) };
    const met = await meetAgain(service, changed);
    // Only what the exchange found out is written. The record may have been changed by another
    // request during the wait, and putting the whole of it back would undo that.
    const { oauth, trouble } = met;
    servers(store).patch(server.id, { oauth, trouble });
    return { data: saveResult(request, met) };
  },

  deleteMcpServer({ user, path, store }) {
    removeConnection(store, managedServerFor(store, user, path.server_id).id);
    return { data: null };
  },

  async getMcpServerDetails({ user, path, store, service }) {
    const source = findConnectionSource(store, path.server_id);
    // A catalogue entry may come with or without its prefix: "listing_abc" and "abc" are both
    // looked up as "abc".
    const isListing = findConnector(path.server_id.replace(/^listing_/, "")) !== undefined;
    // A listing that nobody has connected has nothing to ask yet, so it gets empty details instead
    // of an error.
    if (!source && isListing) return { data: { instructions: null, tools: null, tools_generated_at: null } };
    // A server follows the rules for using servers; any other source is open to its owner alone.
    // One that isn't open is answered like one that doesn't exist.
    const isOpen =
      source?.kind === "server" ? canUseServer(user, source.server) : source?.ownerId === user.id;
    if (!source || !isOpen) throw notFound("MCP server");
    // May bring nothing, and then all three details are null. The input schemas are taken out of
    // the tools before they are sent.
    const description = await describeServer(service, source);
    return {
      data: {
        instructions: description?.instructions ?? null,
        tools: description?.tools.map(({ input_schema: _, ...tool }) => tool) ?? null,
        tools_generated_at: description?.tools_changed_at ?? null,
      },
    };
  },
});

/**
 * The fields that a body may change. The URL, command, token and trouble are left out, so
 * spreading these over a record can't overwrite them.
 */
type WrittenFields = Pick<
  McpServerRecord,
  "name" | "description" | "shared_with_org" | "encrypted_headers" | "encrypted_env" | "oauth"
>;

/** What a body changes of a server. A field that is left out stays as it was. */
function writtenFields(
  service: ServiceContext,
  id: string,
  known: McpServerRecord | undefined,
  body: McpServerWrite,
): WrittenFields {
  // The name is the one field that every write must bring, also an update that changes something
  // else.
  const name = body.name.trim();
  if (!name) throw new ServiceError(422, "Enter a name");
  checkHeaders(body.custom_headers);
  checkVariables(body.custom_env);
  // Left out, the description stays; null or blanks clear it. With "Old" stored, undefined gives
  // "Old" and "  " gives null.
  const about = body.description_custom;
  // The sharing is merged with ?? so that a sent false counts: it ends the sharing of a shared
  // server, where || would keep it.
  return {
    name,
    description: about === undefined ? (known?.description ?? null) : about?.trim() || null,
    shared_with_org: body.shared_with_org ?? known?.shared_with_org ?? false,
    encrypted_headers: storeValues(service, id, known?.encrypted_headers ?? null, body.custom_headers),
    encrypted_env: storeValues(service, id, known?.encrypted_env ?? null, body.custom_env),
    oauth: writtenOauth(service, id, known?.oauth ?? null, body),
  };
}

/**
 * Merges the sent OAuth fields with the known client, field by field. Undefined means unchanged
 * and empty means removed, and the two must not be mixed up: the first keeps a stored secret, the
 * second deletes it.
 */
function writtenOauth(
  service: ServiceContext,
  id: string,
  known: McpOauthClient | null,
  body: McpServerWrite,
): McpOauthClient | null {
  const {
    custom_oauth_client_id: clientId,
    custom_oauth_client_secret: secret,
    custom_oauth_authorization_endpoint: authorization,
    custom_oauth_token_endpoint: token,
    custom_oauth_scopes: scopes,
  } = body;
  const sent = [clientId, secret, authorization, token, scopes];
  if (sent.every((value) => value === undefined)) return known;
  // Something was sent, but all of it empty, as from a form without a client. That removes a typed
  // client, but not one that was found by asking the server, which the person never entered.
  if (sent.every((value) => !value)) return known?.is_found ? known : null;
  const client_id = clientId === undefined ? known?.client_id : clientId;
  const authorizationEndpoint = authorization === undefined ? known?.authorization_endpoint : authorization;
  const tokenEndpoint = token === undefined ? known?.token_endpoint : token;
  // Checked after the merge, so one new endpoint is enough when the rest is known, while an ID
  // sent empty fails even if one is stored.
  if (!client_id || !authorizationEndpoint || !tokenEndpoint) {
    throw new ServiceError(422, "The OAuth2 client needs its ID and both endpoints");
  }
  // Checked before the comparison, so that the form checkTypedAddress returns is compared with the
  // stored one.
  const token_endpoint = checkTypedAddress(tokenEndpoint, "The token endpoint");
  // A stored secret goes only where it was entered for.
  const kept = token_endpoint === known?.token_endpoint ? known.encrypted_client_secret : null;
  // Whatever was merged now counts as typed, even if it began as a found client, so a later write
  // with empty fields removes it. For the secret, undefined takes the kept one, empty gives null,
  // and text is encrypted anew.
  return {
    is_found: false,
    client_id,
    encrypted_client_secret: secret === undefined ? kept : secret ? encrypt(service, secret, id) : null,
    authorization_endpoint: checkTypedAddress(authorizationEndpoint, "The authorization endpoint"),
    token_endpoint,
    scopes: (scopes === undefined ? known?.scopes : scopes) ?? null,
  };
}

/**
 * Asks a new server for its tools. One that wants a sign-in is given its place for it; one that refuses its keys, or
 * that may not be asked, isn't added. One that doesn't answer may do so later, and is marked until then.
 */
async function meetServer(service: ServiceContext, server: McpServerRecord): Promise<McpServerRecord> {
  const endpoint = mcpEndpoint(service, serverSource(server));
  // Without an endpoint there is nothing to ask, and the server is added as it is.
  if (!endpoint) return server;
  try {
    await readDescription(service, endpoint);
    return server;
  } catch (error) {
    const { message, isClosed, isRefusal } = failureOf(error);
    if (isClosed) throw new ServiceError(422, message);
    if (!isRefusal) return { ...server, trouble: message };
    // A server that refuses the keys it was given has wrong keys, not a missing sign-in, so no
    // OAuth is looked for and the refusal goes back to the person.
    const oauth = hasKeys(server) ? undefined : await findOauth(service, endpoint);
    if (!oauth) throw new ServiceError(422, message);
    return { ...server, oauth };
  }
}

/** The same once its keys or its sign-in are others. It stays whatever it answers, and says what is wrong. */
async function meetAgain(service: ServiceContext, server: McpServerRecord): Promise<McpServerRecord> {
  const endpoint = mcpEndpoint(service, serverSource(server));
  if (!endpoint) return server;
  const { oauth } = server;
  // Both are needed: updateMcpServer clears the token when the client changes, and then the new
  // client hasn't been signed in with.
  const isSignedIn = oauth !== null && server.encrypted_token !== null;
  try {
    // Success clears earlier trouble. A found sign-in is dropped only while there is no token;
    // with one, it may be the token that opened the server.
    await readDescription(service, endpoint);
    // With a key it doesn't want the sign-in that it was thought to need.
    return { ...server, oauth: oauth?.is_found && !isSignedIn ? null : oauth, trouble: null };
  } catch (error) {
    const { message, isRefusal } = failureOf(error);
    // If keys or a token were sent along, the refusal is about them and is shown as trouble. Only
    // a server asked without either can be waiting for a sign-in.
    if (!isRefusal || isSignedIn || hasKeys(server)) return { ...server, trouble: message };
    // The sign-in is still to come.
    if (oauth) return { ...server, trouble: null };
    // Finding no sign-in is noted as trouble here, whereas meetServer refuses to add the server
    // for it.
    const found = await findOauth(service, endpoint);
    return found ? { ...server, oauth: found, trouble: null } : { ...server, trouble: message };
  }
}

function failureOf(error: unknown): McpFailure {
  // Gives callers the same fields to read whatever was thrown, and keeps the text of unexpected
  // errors out of the answer.
  return error instanceof McpFailure ? error : new McpFailure("The server doesn't answer.");
}

function hasKeys({ encrypted_headers, encrypted_env }: McpServerRecord): boolean {
  // Only null counts as having none, so a set of values that is emptied must be stored as null.
  return encrypted_headers !== null || encrypted_env !== null;
}

function saveResult(
  {
    service,
    user,
    session,
    raw,
  }: Pick<OperationRequest<"createMcpServer">, "service" | "user" | "session" | "raw">,
  server: McpServerRecord,
) {
  // Trouble isn't looked at: a server that needs no sign-in counts as connected even if it didn't
  // answer.
  if (!server.oauth || server.encrypted_token) return { connected: true };
  // Only the creator can sign in, so others learn that it isn't connected but get no address to go
  // to.
  if (server.creator_id !== user.id) return { connected: false };
  // A request without a session is treated like one from the web.
  const flow = session?.client === "desktop" ? "app" : "web";
  const reader = { service, person: user, origin: new URL(raw.url).origin, flow } as const;
  return { connected: false, redirect_url: serverConnectAddress(reader, server) };
}

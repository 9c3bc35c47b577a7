/*
 * Answers requests about the outside services a person has connected, could connect or has been
 * given by others. The reading handlers gather entries for offers, accounts and shares, narrow
 * them, and turn each into an answer with connectionAnswer and a reader that says for whom and for
 * which origin it is written. The writing handlers look up the caller's own account first, then
 * remove it or store a key encrypted. Nothing is kept between calls; what lasts is in the store
 * that comes with the request.
 */
import { createId } from "@/shared/identifiers";
import { CATEGORIES, type Connector, connectors, findConnector } from "../connections/catalogue";
import { connectionAnswer, type Reader } from "../connections/connection-answers";
import {
  accountEntry,
  type ConnectionEntry,
  offerEntry,
  ownEntries,
  sharedEntries,
} from "../connections/connection-entries";
import { sharedSource } from "../connections/left-shares";
import { refuseDisabled } from "../connections/refuse-disabled";
import { removeConnection } from "../connections/remove-connection";
import { notFound, ServiceError } from "../contract/service-error";
import { codingAgentsFor } from "../records/coding-agents";
import { accountsOf, connectionAccounts } from "../records/connection-accounts";
import { mcpServers } from "../records/mcp-servers";
import { type Person, people } from "../records/people";
import { hasWords, searchWords } from "../records/search";
import { canUseServer } from "../rights/connections";
import { encrypt } from "../store/encryption";
import type { Store } from "../store/store";
import { type OperationRequest, operations } from "./operations";
import { page } from "./page";

/**
 * Counted in string length after trimming, so 4096 characters pass and 4097 are refused.
 */
const LONGEST_KEY = 4096;

export const connections = operations({
  listConnections(request) {
    const { user, query, store } = request;
    const reader = readerOf(request);
    // The shared parameter has three states: true lists every share open to the user, added or
    // not; false lists only their own entries; left out, it lists their own plus the shares they
    // have added.
    const entries =
      query.shared === true
        ? sharedEntries(store, user)
        : [...ownEntries(store, user), ...(query.shared === false ? [] : addedShares(store, user))];
    const words = searchWords(query.query);
    // Categories are checked on the bare entry, before an answer is built for it. The other
    // filters need fields of the finished answer. The entry's id stays beside the answer because
    // page takes the pairs and unwraps them only at the end.
    const found = entries
      .filter((entry) => isInCategories(store, entry, query.categories))
      .map((entry) => ({ id: entry.id, answer: connectionAnswer(reader, entry) }))
      .filter(
        ({ answer }) =>
          hasWords(`${answer.name} ${answer.share?.label ?? ""}`, words) &&
          isAsAsked(answer.connected, query.connected) &&
          isAsAsked(answer.is_recommended, query.recommended) &&
          isAsAsked(answer.should_reauthorize, query.should_reauthorize),
      );
    if (query.first === undefined && query.after === undefined) {
      // Views of single connectors look for theirs in the whole list.
      return {
        data: found.map(({ answer }) => answer),
        page_info: { end_cursor: null, has_next_page: false },
      };
    }
    return page(found, { size: query.first, after: query.after }, ({ answer }) => answer);
  },

  listConnectionCategories: () => Object.entries(CATEGORIES).map(([id, name]) => ({ id, name })),

  getConnectionByProvider(request) {
    const connector = findConnector(request.path.provider_key);
    if (!connector) throw notFound("Connector");
    const accounts = accountsAtConnector(request.store, request.user, connector);
    // An account without trouble wins over an earlier one with trouble: of a troubled first and a
    // sound second, the second is taken. If all have trouble the first is used, and with no
    // account at all the answer falls back to the plain offer.
    const account = accounts.find(({ trouble }) => !trouble) ?? accounts[0];
    const entry = (account && accountEntry(account)) ?? offerEntry(connector);
    return { data: { ...connectionAnswer(readerOf(request), entry), provider_key: connector.key } };
  },

  getConnector(request) {
    const { user, path, store } = request;
    const connector = findConnector(path.slug);
    // Offers are dropped here because the connector's own offer is put in front below; keeping
    // them would list it twice.
    const own = ownEntries(store, user).filter((entry) => entry.kind !== "offer");
    const entries = [...own, ...sharedEntries(store, user)].filter(
      (entry) => slugOf(store, entry) === path.slug,
    );
    // A slug may also be the id of a connection without a catalogue connector, so an unknown
    // connector alone is no error. Only when no entry matches either is the answer "not found".
    if (!connector && entries.length === 0) throw notFound("Connector", "not_found");
    const all = connector ? [offerEntry(connector), ...entries] : entries;
    return { data: all.map((entry) => connectionAnswer(readerOf(request), entry)) };
  },

  disconnectConnection({ user, path, store }) {
    const account = connectionAccounts(store).get(path.connection_id);
    // A missing account gives undefined here, which never equals the user's id, so an unknown id
    // and somebody else's account get the same answer.
    if (account?.user_id !== user.id) throw notFound("Connection");
    removeConnection(store, account.id);
    return { data: null };
  },

  createUserApiKey({ user, body, store, service }) {
    const connector = connectors.find(({ setup }) => setup.kind === "api_key" && setup.keyType === body.type);
    if (!connector) throw notFound("Connector");
    refuseDisabled(store, user.organization_id, connector);
    const key = body.key.trim();
    // The first message that applies wins, so an empty key is reported before a missing domain.
    // When nothing is wrong the chain ends in false and no error is thrown.
    const fault =
      (!key && "Enter a key") ||
      (/\s/.test(key) && "A key has no blanks in it") ||
      (key.length > LONGEST_KEY && "This is too long for a key") ||
      (body.type === "mintlify" && !body.domain?.trim() && "Enter your domain");
    if (fault) throw new ServiceError(422, fault);
    // A second key for the same connector takes over the id of the first account found, and a new
    // id is made only when there is none. The id has to be settled before the record is built, as
    // both the record and the encryption use it.
    const known = accountsAtConnector(store, user, connector)[0];
    const id = known?.id ?? createId("api_key");
    const credentials = { key, project_id: body.project_id?.trim(), domain: body.domain?.trim() };
    connectionAccounts(store).put({
      id,
      organization_id: user.organization_id,
      user_id: user.id,
      connector_key: connector.key,
      connected_at: service.clock.iso(),
      label: body.domain?.trim() || null,
      encrypted_credentials: encrypt(service, JSON.stringify(credentials), id),
    });
    return { data: null };
  },

  listUserConnections(request) {
    const { user, path, store } = request;
    const person = people(store).get(path.user_id);
    // Someone from another organization is reported just like a person who doesn't exist.
    if (person?.organization_id !== user.organization_id) throw notFound("User");
    // Origin and flow come from the request, but the person is replaced, so the answers describe
    // the connections of the person asked about and not those of the caller.
    const reader = { ...readerOf(request), person };
    const connected = [...ownEntries(store, person), ...addedShares(store, person)]
      .filter((entry) => mayKnowOf(store, user, person, entry))
      .map((entry) => connectionAnswer(reader, entry))
      .filter((connection) => connection.connected);
    if (person.id === user.id) return { data: connected };
    // Others see which services somebody works with, and neither accounts nor addresses.
    return {
      data: connected.map(({ id, name, slug, connected, enabled, logo_url, logo_url_dark, description }) => ({
        id,
        name,
        slug,
        connected,
        enabled,
        logo_url,
        logo_url_dark,
        description,
      })),
    };
  },

  listCodingAgents: ({ user, store }) => ({ data: codingAgentsFor(store, user) }),
});

/**
 * The flow is optional so that requests whose query has no such parameter can be passed to
 * readerOf too.
 */
type Asked = Pick<OperationRequest<"listConnections">, "service" | "user" | "raw"> & {
  readonly query: { readonly flow?: "app" | "web" };
};

export function readerOf({ service, user, raw, query }: Asked): Reader {
  return { service, person: user, origin: new URL(raw.url).origin, flow: query.flow ?? "web" };
}

/**
 * Shares the person has installed. Those merely open to them are left out, as are entries of other
 * kinds that sharedEntries may return.
 */
function addedShares(store: Store, person: Person): ConnectionEntry[] {
  return sharedEntries(store, person).filter(
    (entry) => entry.kind === "share" && entry.share.installed_user_ids.includes(person.id),
  );
}

function accountsAtConnector(store: Store, person: Person, connector: Connector) {
  return accountsOf(store, person.id).filter(({ connector_key }) => connector_key === connector.key);
}

/** What people call servers that only they use is for them to know. Bots have no secrets. */
function mayKnowOf(store: Store, reader: Person, owner: Person, entry: ConnectionEntry): boolean {
  // A share is looked up by the connection behind it, not by its own entry id. Whatever isn't
  // found among the MCP servers may be known to the caller; a server is shown only if the caller
  // could use it too.
  if (reader.id === owner.id || owner.type === "bot") return true;
  const id = entry.kind === "share" ? entry.share.connection_id : entry.id;
  const server = mcpServers(store).get(id);
  return !server || canUseServer(reader, server);
}

/**
 * Undefined when a share's source can't be found or the entry has no connector. Callers must allow
 * for that: slugOf falls back to an id, and isInCategories treats it as having no categories.
 */
function connectorOf(store: Store, entry: ConnectionEntry): Connector | undefined {
  return entry.kind === "share" ? sharedSource(store, entry.share)?.connector : entry.connector;
}

function slugOf(store: Store, entry: ConnectionEntry): string {
  return connectorOf(store, entry)?.key ?? (entry.kind === "share" ? entry.share.connection_id : entry.id);
}

function isInCategories(
  store: Store,
  entry: ConnectionEntry,
  asked: string | readonly string[] | undefined,
): boolean {
  // One category and a list of them both become a flat list: "finance" turns into ["finance"]. An
  // empty list lets everything through, and otherwise a single match is enough.
  const ids: readonly string[] = asked === undefined ? [] : [asked].flat();
  const own: readonly string[] = connectorOf(store, entry)?.categories ?? [];
  return ids.length === 0 || ids.some((id) => own.includes(id));
}

/**
 * A missing value counts as false: asking for false keeps an entry whose field is undefined,
 * asking for true drops it. Without a question everything passes.
 */
function isAsAsked(value: boolean | undefined, asked: boolean | undefined): boolean {
  return asked === undefined || (value ?? false) === asked;
}

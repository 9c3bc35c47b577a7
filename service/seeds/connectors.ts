/*
 * Sows which connectors Northwind recommends or switches off, which accounts and servers its
 * people have connected, and who shares them with whom, plus a long list of shares at Halden.
 * Shares name a connection only by its id, which can be worked out again from connector and owner
 * or from the server's key. An account has to be stored before its share, because addShare reads
 * the account to choose the policy.
 */
import type { ShareGrantee } from "@/api/types";
import { connectors } from "../connections/catalogue";
import { encryptToken } from "../connections/connect/sign-in-token";
import { sharePolicy } from "../connections/share-policy";
import type { ServiceContext } from "../context";
import { type ConnectionAccount, connectionAccounts } from "../records/connection-accounts";
import { connectionShares } from "../records/connection-shares";
import { storeConnectorSetting } from "../records/connector-settings";
import { mcpServers } from "../records/mcp-servers";
import { people } from "../records/people";
import { sampleServerAddress } from "../samples/sample-address";
import { SAMPLE_HEADER, sampleKey } from "../samples/sample-key";
import { sampleToken } from "../samples/sample-token";
import { encrypt } from "../store/encryption";
import { HALDEN } from "./halden";
import { NORTHWIND } from "./northwind";

const CONNECTED = "2026-10-05T08:20:00.000Z";

const RECOMMENDED = ["notion", "linear", "google_calendar", "sentry"];
/**
 * The second value is stored as disabled_reason; null switches a connector off without giving one.
 */
const DISABLED: readonly [string, string | null][] = [
  ["telegram", "Customers' messages stay out of private accounts."],
  ["dropbox", null],
];

const SHARED_WITH_ANA_AT_HALDEN = 120;

/** What Northwind's people have connected and share, and a person at Halden with whom many share something. */
export function seedConnectors(service: ServiceContext): void {
  service.store.transaction(() => {
    for (const key of RECOMMENDED) setUp(service, key, { is_recommended: true });
    for (const [key, reason] of DISABLED) setUp(service, key, { is_enabled: false, disabled_reason: reason });
    seedAccounts(service);
    seedServers(service);
    seedShares(service);
    seedHaldenShares(service);
  });
}

function setUp(service: ServiceContext, key: string, setting: object): void {
  // The defaults come first, so setting has to name only what differs from an enabled connector
  // without a recommendation.
  storeConnectorSetting(service.store, NORTHWIND, key, {
    is_enabled: true,
    is_recommended: false,
    ...setting,
  });
}

function seedAccounts(service: ServiceContext): void {
  // The order in which the store lists people decides who gets an account below, since each
  // connector takes them from the front.
  const team = people(service.store)
    .list()
    .filter(({ organization_id, type, status }) => {
      return organization_id === NORTHWIND && type === "user" && status === "active";
    });
  // These counts are upper limits: if fewer people are active, slice simply returns all of them.
  const users: readonly [string, number][] = [
    ["slack", 34],
    ["github", 14],
    ["linear", 20],
  ];
  for (const [key, count] of users) {
    for (const { id, email } of team.slice(0, count)) {
      const trouble = key === "linear" && id === "user_ana" ? "Sign in again to use it" : null;
      addAccount(service, key, id, { label: email, trouble });
    }
  }
  // Added one by one, so these accounts do not depend on a place in the list of people.
  addAccount(service, "sentry", "user_ana", { label: "northwind" });
  for (const id of ["user_mila", "user_hana"]) addAccount(service, "figma", id, { label: "Northwind" });
  addAccount(service, "google_calendar", "user_ana", {
    label: "ana.ruiz@northwind.example",
    calendars: [
      calendar("ana", "Ana Ruiz", "#4a4fd4", true),
      calendar("product", "Product", "#0f7b45", true, "Reviews, launches and who is away"),
      calendar("holidays", "Holidays in Spain", "#b35309", false),
      calendar("rooms", "Rooms in Madrid", null, false, "Fjord, Isar and Ebro"),
    ],
  });
}

function calendar(id: string, name: string, colour: string | null, selected: boolean, about?: string) {
  return { id: `calendar_${id}`, name, description: about ?? null, background_color: colour, selected };
}

function seedServers(service: ServiceContext): void {
  addServer(service, "warehouse", "user_ana", "Warehouse", "What lies in which shelf, and where it goes");
  addServer(service, "support", "user_rafael", "Support inbox", "What customers write to us");
}

function seedShares(service: ServiceContext): void {
  const to = (...ids: string[]): ShareGrantee[] =>
    ids.map((id) => ({ grantee_type: "user", grantee_user_id: id }));
  const everyone: ShareGrantee[] = [{ grantee_type: "organization" }];
  // Leaves out the owner of the shared account and takes at most 12 of the others.
  const sentryUsers = people(service.store)
    .list()
    .filter(
      ({ organization_id, type, id }) =>
        organization_id === NORTHWIND && type === "user" && id !== "user_ana",
    )
    .slice(0, 12)
    .map(({ id }) => id);
  // user_clara is a grantee but not among the installed, so the share shows both states: offered
  // and added.
  addShare(service, "mcp_s_warehouse", "user_ana", {
    grantees: to("user_ben", "user_ingrid", "user_clara"),
    installed_user_ids: ["user_ben", "user_ingrid"],
  });
  // accountId gives the same id here as when seedAccounts stored the account, so nothing has to be
  // handed over.
  addShare(service, accountId("sentry", "user_ana"), "user_ana", {
    grantees: everyone,
    installed_user_ids: sentryUsers,
  });
  addShare(service, "mcp_s_support", "user_rafael", {
    grantees: to("user_ana"),
    installed_user_ids: ["user_ana"],
  });
  // This account exists only if user_ben is among the first 20 active people in seedAccounts.
  // Without it, addShare would ask for the policy of an empty key.
  addShare(service, accountId("linear", "user_ben"), "user_ben", {
    grantees: to("user_ana"),
    label: "Platform",
  });
}

/** One of them was taken back after it had been added, and one needs its owner. */
function seedHaldenShares(service: ServiceContext): void {
  const offered = connectors.filter(({ setup }) => setup.kind === "sign_in" && setup.data !== "native");
  for (let index = 0; index < SHARED_WITH_ANA_AT_HALDEN; index++) {
    // Starts again from the front when the list is used up: with 50 connectors on offer, index 50
    // takes the first one once more. The ids still differ, because every round has its own owner.
    const key = offered[index % offered.length]?.key ?? "";
    const owner = `user_halden_${index + 1}`;
    // This is user_halden_2. Its share loses all grantees but keeps user_ana_halden among the
    // installed, which is how a share looks that was withdrawn after being added.
    const isRevoked = index === 1;
    // This is user_halden_3, whose share is installed as well, so the trouble shows on a
    // connection in use.
    const trouble = index === 2 ? "The password has changed" : null;
    // organization_id has to be given to the account and to the share, as both fall back to
    // Northwind.
    addAccount(service, key, owner, { trouble, organization_id: HALDEN });
    addShare(service, accountId(key, owner), owner, {
      organization_id: HALDEN,
      label: `Depot ${index + 1}`,
      grantees: isRevoked ? [] : [{ grantee_type: "user", grantee_user_id: "user_ana_halden" }],
      installed_user_ids: index < 3 ? ["user_ana_halden"] : [],
    });
  }
}

function accountId(key: string, userId: string): string {
  const setup = connectors.find((connector) => connector.key === key)?.setup;
  // Covers each way of signing in. For a connector linear that signs in with data mcp, user_ben's
  // account is mcp_oat_linear_user_ben; a connector with another kind of setup, or an unknown key,
  // gets api_key in front.
  const prefix = { mcp: "mcp_oat", pipedream: "oauth_acc", native: "native" };
  return `${setup?.kind === "sign_in" ? prefix[setup.data] : "api_key"}_${key}_${userId}`;
}

function addAccount(
  service: ServiceContext,
  key: string,
  userId: string,
  more: Partial<ConnectionAccount>,
): void {
  // Made of connector and person, so one person can have only one account for each connector here;
  // a second call would reuse the id.
  const id = accountId(key, userId);
  connectionAccounts(service.store).put({
    id,
    organization_id: NORTHWIND,
    user_id: userId,
    connector_key: key,
    connected_at: CONNECTED,
    label: null,
    encrypted_credentials: encryptToken(service, id, { access_token: sampleToken(service, key) }),
    ...more,
  });
}

function addServer(
  service: ServiceContext,
  key: string,
  creatorId: string,
  name: string,
  about: string,
): void {
  // addShare tells servers from accounts by this beginning, so the two have to change together.
  const id = `mcp_s_${key}`;
  // The sample key travels as a header. The JSON text is encrypted together with the server's id,
  // and only the result is stored.
  const headers = JSON.stringify({ [SAMPLE_HEADER]: sampleKey(service.store) });
  mcpServers(service.store).put({
    id,
    organization_id: NORTHWIND,
    creator_id: creatorId,
    created_at: CONNECTED,
    name,
    description: about,
    listing_id: null,
    url: sampleServerAddress(service, key),
    command: null,
    shared_with_org: false,
    encrypted_headers: encrypt(service, headers, id),
    encrypted_env: null,
    oauth: null,
    encrypted_token: null,
    trouble: null,
  });
}

/**
 * Optional fields should be left out rather than set to undefined, because addShare spreads the
 * share over its defaults and an undefined value would replace them.
 */
interface SeededShare {
  readonly grantees: readonly ShareGrantee[];
  readonly installed_user_ids?: readonly string[];
  readonly label?: string;
  readonly organization_id?: string;
}

function addShare(
  { store }: ServiceContext,
  connectionId: string,
  ownerId: string,
  share: SeededShare,
): void {
  const isServer = connectionId.startsWith("mcp_s_");
  // For a server the policy is chosen by its own id, for an account by its connector. An account
  // that is not in the store leaves an empty key.
  const system = isServer ? connectionId : (connectionAccounts(store).get(connectionId)?.connector_key ?? "");
  connectionShares(store).put({
    id: `share_${connectionId}`,
    organization_id: NORTHWIND,
    owner_id: ownerId,
    connection_id: connectionId,
    label: null,
    installed_user_ids: [],
    policy: sharePolicy(system),
    version: 1,
    ...share,
  });
}

/*
 * Turns a hand-written table of rows into the list of connectors offered to people, and into an
 * index for finding one by its key. Each row gives its columns by position, and small helpers
 * build the setup column, which says how the connecting is done. The further connectors are
 * appended to the same table, so both kinds take the same path from there on. When the module
 * loads, the rows become objects, with picture paths worked out from the key unless the row gives
 * its own. After that nothing here changes the list; other code reads it or asks for a single
 * entry.
 */
import { FURTHER_CONNECTORS } from "./further-connectors";

/** An outside service or kind of server that people can connect. */
export interface Connector {
  /** Names it in addresses, policies and records. */
  readonly key: string;
  /**
   * Goes into sentences that people read, as in "Sign in to connect Slack", so it has to make
   * sense without the description beside it.
   */
  readonly name: string;
  readonly description: string;
  /**
   * A connector may stand in several: GitHub has one, Linear two. An id that isn't a key of
   * `CATEGORIES` fails the type check.
   */
  readonly categories: readonly CategoryId[];
  /** How somebody connects it. */
  readonly setup: Setup;
  /** Below the pictures that the pages are served with; without one it shows the common picture. */
  readonly logo?: string;
  /**
   * Filled in from the key for the connectors in `DARK`, as in `logos/connectors/notion-dark.svg`
   * for `notion`. Where it is missing, `logo` is the only picture there is.
   */
  readonly darkLogo?: string;
  /** Markdown: what to prepare in the outside service. */
  readonly help?: string;
  /**
   * Set for Outlook Calendar alone, so whoever shows it has to cope with its absence.
   */
  readonly builtBy?: string;
  /**
   * Either true or left out: the rows never write false, so undefined has to be read as "not
   * marked read-only".
   */
  readonly isReadOnly?: boolean;
}

/**
 * `kind` tells the variants apart, and the other fields can be read only once it has been checked.
 * A new way to connect needs its variant here before a row can use it.
 */
export type Setup =
  /** By a sign-in there. `hasCode`: it begins best on a phone. */
  | { readonly kind: "sign_in"; readonly data: "native" | "pipedream" | "mcp"; readonly hasCode?: boolean }
  /** By a key that is typed in. */
  | { readonly kind: "api_key"; readonly keyType: string }
  /** By the form for MCP servers, of which the connector knows a part already. */
  | { readonly kind: "form"; readonly server: ListedServer };

/** Words in braces are what the person enters. */
interface ListedServer {
  /**
   * For a server that has the same address for everybody, as in Stripe's row. No row gives this
   * together with `urlTemplate`.
   */
  readonly url?: string;
  /**
   * For servers whose address differs from person to person. Shopify's row leaves open just the
   * store's part of the host, so "acme" is enough there; WooCommerce's leaves open the whole host,
   * because a shop has a domain of its own.
   */
  readonly urlTemplate?: string;
  /**
   * From the header's name to its value. The scheme in front of the braces belongs to the
   * template: with the key "abc", `BEARER` stands for "Bearer abc", while Elastic's row leads to
   * "ApiKey abc". People enter the key without the scheme.
   */
  readonly headersTemplate?: Readonly<Record<string, string>>;
  /** Names of the variables in which it takes its settings. */
  readonly variables?: readonly string[];
  readonly docsUrl?: string;
}

/**
 * The keys are the ids that rows refer to, the values are the words for people. A label can be
 * reworded freely, but renaming a key means changing the rows that use it.
 */
export const CATEGORIES = {
  ai: "AI",
  analytics: "Analytics",
  calendar: "Calendar",
  communication: "Communication",
  design: "Design",
  developer_tools: "Developer tools",
  documents: "Documents and files",
  finance: "Finance",
  meetings: "Meetings",
  project_management: "Project management",
  sales: "Sales and marketing",
  support: "Customer support",
} as const;

/**
 * Derived from the object, so a category added there can be used in rows at once, and one taken
 * away makes the rows that still name it fail to compile.
 */
export type CategoryId = keyof typeof CATEGORIES;

/**
 * Many rows share this one object, so it mustn't be changed in place. Telegram and WhatsApp need
 * `hasCode` as well and therefore spread it into an object of their own.
 */
const NATIVE: Setup = { kind: "sign_in", data: "native" };
/**
 * Also given to every row that comes from `FURTHER_CONNECTORS`, which brings no setup itself.
 */
const BRIDGED: Setup = { kind: "sign_in", data: "pipedream" };
/**
 * Unlike `byForm`, this carries nothing about the server: rows with it hold no address, and it has
 * to be found by the connector's key elsewhere.
 */
const MCP: Setup = { kind: "sign_in", data: "mcp" };
/**
 * In the rows below the key type is the same word as the connector's key, but they are separate
 * values, and nothing here derives one from the other.
 */
const byKey = (keyType: string): Setup => ({ kind: "api_key", keyType });
/**
 * What is left out of `server` remains for the person to fill in. Datadog's row passes an empty
 * object, so its form starts with nothing known.
 */
const byForm = (server: ListedServer): Setup => ({ kind: "form", server });
/**
 * An ordinary string and not a template literal: the braces have to reach the form as they are,
 * since they mark what is to be entered.
 */
const BEARER = { Authorization: "Bearer {API key}" };

/**
 * The columns go by position, and the first four are all text or lists of text, so swapping name
 * and description would still compile. `more` is spread last when the connector is built, so it
 * wins over what was derived: Slack gets the picture named in its row, not
 * `logos/connectors/slack.svg`.
 */
type Row = readonly [
  key: string,
  name: string,
  description: string,
  categories: readonly CategoryId[],
  setup: Setup,
  more?: Partial<Connector>,
];

/**
 * The order here is the order of the offer, with the further connectors after all of these. A key
 * must occur once in both lists together: a second one would be shown as well, but the index by
 * key would keep only the later. A new connector also needs a picture at the path made from its
 * key, unless it names another or is put into `PLAIN`.
 */
const ROWS: readonly Row[] = [
  [
    "slack",
    "Slack",
    "Read channels, and post messages for you",
    ["communication"],
    NATIVE,
    { logo: "icons/action-item-icons/slack-logo.svg" },
  ],
  [
    "github",
    "GitHub",
    "Read code, and open issues and pull requests",
    ["developer_tools"],
    NATIVE,
    { logo: "logos/github-logo.svg" },
  ],
  [
    "linear",
    "Linear",
    "Find, create and change issues",
    ["project_management", "developer_tools"],
    MCP,
    { logo: "icons/action-item-icons/linear-logo.svg" },
  ],
  ["notion", "Notion", "Search pages, and write new ones", ["documents"], MCP],
  ["figma", "Figma", "Read boards and comments", ["design"], BRIDGED, { isReadOnly: true }],
  [
    "microsoft_teams",
    "Microsoft Teams",
    "Post to conversations and read replies",
    ["communication", "meetings"],
    NATIVE,
    {
      logo: "logos/microsoft-teams-logo.svg",
      help: "1. Ask an admin of your Microsoft tenant to allow the app **Korvel**.\n2. Come back here and press *Connect*.",
    },
  ],
  [
    "discord",
    "Discord",
    "Answer in channels of your server",
    ["communication"],
    NATIVE,
    { logo: "logos/discord-logo.svg" },
  ],
  [
    "datadog",
    "Datadog",
    "Look up monitors, logs and incidents",
    ["analytics", "developer_tools"],
    byForm({}),
  ],
  [
    "google_calendar",
    "Google Calendar",
    "See your events, and take notes in meetings",
    ["calendar", "meetings"],
    NATIVE,
  ],
  [
    "outlook_calendar",
    "Outlook Calendar",
    "See your events, and take notes in meetings",
    ["calendar", "meetings"],
    NATIVE,
    { builtBy: "Korvel" },
  ],
  ["gmail", "Gmail", "Search your mail, and draft answers", ["communication"], NATIVE],
  ["google_drive", "Google Drive", "Find and read files", ["documents"], NATIVE, { isReadOnly: true }],
  ["google_sheets", "Google Sheets", "Read tables, and add rows", ["documents", "analytics"], BRIDGED],
  ["zoom", "Zoom", "Bring in recordings and transcripts", ["meetings"], NATIVE],
  [
    "telegram",
    "Telegram",
    "Write to Korvel from your phone",
    ["communication"],
    { ...NATIVE, hasCode: true },
    { logo: "logos/telegram-logo.svg" },
  ],
  [
    "whatsapp",
    "WhatsApp",
    "Write to Korvel from your phone",
    ["communication"],
    { ...NATIVE, hasCode: true },
  ],
  ["sentry", "Sentry", "Look into errors and what caused them", ["developer_tools"], MCP],
  ["jira", "Jira", "Find, create and change issues", ["project_management", "developer_tools"], MCP],
  ["confluence", "Confluence", "Search and read pages", ["documents"], MCP],
  ["asana", "Asana", "Follow projects, and add tasks", ["project_management"], MCP],
  ["intercom", "Intercom", "Read conversations with customers", ["support"], MCP],
  ["vercel", "Vercel", "Follow deployments, and read their logs", ["developer_tools"], MCP],
  ["cloudflare", "Cloudflare", "Look at zones, workers and their logs", ["developer_tools"], MCP],
  ["supabase", "Supabase", "Read tables and change their schema", ["developer_tools"], MCP],
  [
    "stripe",
    "Stripe",
    "Look up customers, payments and invoices",
    ["finance"],
    byForm({
      url: "https://mcp.stripe.com",
      headersTemplate: BEARER,
      docsUrl: "https://docs.stripe.com/mcp",
    }),
    { help: "Create a **restricted key** in the Stripe dashboard, under *Developers › API keys*." },
  ],
  [
    "hugging_face",
    "Hugging Face",
    "Search models, datasets and papers",
    ["ai", "developer_tools"],
    byForm({
      url: "https://huggingface.co/mcp",
      headersTemplate: BEARER,
      docsUrl: "https://huggingface.co/settings/mcp",
    }),
  ],
  [
    "posthog",
    "PostHog",
    "Ask about events, funnels and flags",
    ["analytics"],
    byForm({
      url: "https://mcp.posthog.com/mcp",
      headersTemplate: BEARER,
      docsUrl: "https://posthog.com/docs/model-context-protocol",
    }),
  ],
  [
    "elastic",
    "Elastic",
    "Search your own indices",
    ["analytics", "developer_tools"],
    byForm({ headersTemplate: { Authorization: "ApiKey {API key}" } }),
  ],
  [
    "shopify",
    "Shopify",
    "Look up products and orders of your store",
    ["sales"],
    byForm({ urlTemplate: "https://{your-store}.myshopify.com/api/mcp" }),
    { help: "The name of your store stands in the address of its admin pages." },
  ],
  [
    "woocommerce",
    "WooCommerce",
    "Look up products and orders of your store",
    ["sales"],
    byForm({
      urlTemplate: "https://{shop.example.com}/wp-json/woocommerce/mcp",
      headersTemplate: { "X-MCP-API-Key": "{consumer_key:consumer_secret}" },
    }),
  ],
  [
    "postgres",
    "PostgreSQL",
    "Ask questions about your database",
    ["developer_tools", "analytics"],
    byForm({ variables: ["DATABASE_URL"] }),
  ],
  [
    "mongodb",
    "MongoDB",
    "Ask questions about your collections",
    ["developer_tools", "analytics"],
    byForm({ variables: ["MDB_MCP_CONNECTION_STRING"] }),
  ],
  [
    "mintlify",
    "Mintlify",
    "Search your documentation, and keep it up to date",
    ["documents", "developer_tools"],
    byKey("mintlify"),
  ],
  ["granola", "Granola", "Bring in meeting notes", ["meetings"], byKey("granola")],
  ["fathom", "Fathom", "Bring in meeting notes", ["meetings"], byKey("fathom")],
  ["fireflies", "Fireflies", "Bring in meeting notes", ["meetings"], byKey("fireflies")],
  ["deepl", "DeepL", "Translate with your glossaries", ["ai"], byKey("deepl")],
  ["hubspot", "HubSpot", "Look up contacts and deals", ["sales"], BRIDGED],
  ["airtable", "Airtable", "Read bases, and add records", ["project_management"], BRIDGED],
  ["trello", "Trello", "Follow boards, and add cards", ["project_management"], BRIDGED],
  ["todoist", "Todoist", "Read and add tasks", ["project_management"], BRIDGED],
  ["clickup", "ClickUp", "Follow tasks and documents", ["project_management"], BRIDGED],
  ["dropbox", "Dropbox", "Find and read files", ["documents"], BRIDGED, { isReadOnly: true }],
  ["box", "Box", "Find and read files", ["documents"], BRIDGED, { isReadOnly: true }],
  ["miro", "Miro", "Read boards, and add notes to them", ["design"], BRIDGED],
  ["webflow", "Webflow", "Read and change your site's texts", ["design"], BRIDGED],
  ["gitlab", "GitLab", "Read code, and open issues and merge requests", ["developer_tools"], BRIDGED],
  ["bitbucket", "Bitbucket", "Read code and pull requests", ["developer_tools"], BRIDGED],
  ["circleci", "CircleCI", "See why a build failed", ["developer_tools"], BRIDGED, { isReadOnly: true }],
  ["grafana", "Grafana", "Read dashboards and alerts", ["analytics", "developer_tools"], BRIDGED],
  ["pagerduty", "PagerDuty", "See who is on call, and follow incidents", ["developer_tools"], BRIDGED],
  ["new_relic", "New Relic", "Look into errors and slow requests", ["analytics", "developer_tools"], BRIDGED],
  [
    "snowflake",
    "Snowflake",
    "Ask questions about your warehouse",
    ["analytics"],
    BRIDGED,
    {
      help: "Korvel needs a role that may read:\n\n1. Create the role `KORVEL_READER`.\n2. Grant it `USAGE` on the warehouse and `SELECT` on the tables.\n3. Sign in as a user who has this role.",
    },
  ],
  ["mixpanel", "Mixpanel", "Ask about events and funnels", ["analytics"], BRIDGED],
  [
    "google_analytics",
    "Google Analytics",
    "Ask about visitors and where they come from",
    ["analytics"],
    BRIDGED,
    { isReadOnly: true },
  ],
  ["mailchimp", "Mailchimp", "Look up audiences, and draft campaigns", ["sales"], BRIDGED],
  ["zendesk", "Zendesk", "Read tickets, and draft answers", ["support"], BRIDGED],
  ["quickbooks", "QuickBooks", "Look up invoices and expenses", ["finance"], BRIDGED],
  ["xero", "Xero", "Look up invoices and expenses", ["finance"], BRIDGED],
  ["calendly", "Calendly", "See booked meetings, and share your times", ["calendar"], BRIDGED],
  ...FURTHER_CONNECTORS.map((row): Row => [...row, BRIDGED]),
];

/** Have no picture of their own. */
const PLAIN: ReadonlySet<string> = new Set(["outlook_calendar", "granola", "fireflies"]);
/** Are too dark for the dark theme, and have a second picture for it. */
const DARK: ReadonlySet<string> = new Set([
  "circleci",
  "confluence",
  "datadog",
  "deepl",
  "elastic",
  "intercom",
  "miro",
  "notion",
  "posthog",
  "sentry",
  "vercel",
  "zendesk",
]);

/** Everything that can be connected, in the order in which it is offered. */
export const connectors: readonly Connector[] = ROWS.map(
  ([key, name, description, categories, setup, more]) => ({
    key,
    name,
    description,
    categories,
    setup,
    ...(!PLAIN.has(key) && { logo: `logos/connectors/${key}.svg` }),
    ...(DARK.has(key) && { darkLogo: `logos/connectors/${key}-dark.svg` }),
    ...more,
  }),
);

/**
 * Built once, from the finished list, so a search returns the very same object that the list
 * holds.
 */
const byKeys = new Map(connectors.map((connector) => [connector.key, connector]));

/**
 * Accepts a missing key so that callers can pass on an optional value unchecked. A key that no
 * connector has gives undefined instead of an error, and the caller chooses what to show then.
 */
export function findConnector(key: string | null | undefined): Connector | undefined {
  return byKeys.get(key ?? "");
}

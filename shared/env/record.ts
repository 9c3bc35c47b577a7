import { clientVersion, manifestVersion } from "./version";

/** Mail to its addresses reaches the service. */
export const INGRESS_DOMAIN = "inbound.korvel.example";

/** The configuration of host and pages: addresses, version, build flags, debugging switches, thresholds. */
export interface EnvRecord {
  VERSION: string;
  /** The address for crash reports; it embeds the endpoint's public key. Empty: reports are only kept in a list. */
  CRASH_REPORT_DSN: string;
  CRASH_REPORT_RELEASE: string;
  PERSIST_RECORDINGS: boolean;
  LOG_LEVEL: string | undefined;
  RENDER_PROFILING_ENABLED: boolean;
  RELEASE_MANIFEST_URL: string;
  DEEPGRAM_TRANSCRIPTION_VOICE_MODEL: string;
  KORVEL_SERVER_BASE_URL: string;
  KORVEL_SERVER_WS_BASE_URL: string;
  KORVEL_API_BASE_URL: string;
  KORVEL_MCP_REDIRECT_BASE_URL: string;
  KORVEL_WEB_BASE_URL: string;
  KORVEL_MARKETING_BASE_URL: string;
  COLLABORATION_SERVER_BASE_URL: string;
  /** The site whose player shows the demo meeting. */
  VIDEO_SITE_BASE_URL: string;
  /** The page on which people get Korvel for Microsoft Teams. */
  TEAMS_MARKETPLACE_URL: string;
  /** The page on which an admin of Microsoft Teams says who may use Korvel there. */
  TEAMS_ADMIN_CENTER_URL: string;
  /** The address book in which people keep the addresses that Korvel has. */
  GOOGLE_CONTACTS_BASE_URL: string;
  /** The address to which the host sends its log lines. Empty turns that off. */
  LOG_INGEST_URL: string;
  /** The page on which support reads a person's log lines; "{user_id}" in it stands for the person. Empty: nowhere. */
  LOG_VIEW_URL: string;
  /**
   * The page on which staff looks into a record, whose id goes at the end, after "chats/" if it is a chat's. Empty:
   * nowhere.
   */
  STAFF_DASHBOARD_URL: string;
  /** Whether the page runs inside the desktop client. */
  DESKTOP_ENV: boolean;
  PROD: boolean;
  /** The path under which the pages and their files are served. */
  BASE_URL: string;
  TRANSCRIPTION_DEBUGGING_LOGS: boolean;
  ENV_NAME: string;
  USER_AGENT: string;
  INGRESS_EMAIL_DOMAIN: string;
  NOTIF_WINDOW_DEV_TOOLS: boolean;
  TRANSCRIPTION_WINDOW_DEV_TOOLS: boolean;
  MAIN_APP_WINDOW_DEV_TOOLS: boolean;
  GLOBAL_ASK_WINDOW_DEV_TOOLS: boolean;
  LONG_RUNNING_RECORDING_WARNING_THRESHOLD_SECONDS: number;
  LONG_RUNNING_RECORDING_RETRY_WARNING_THRESHOLD_SECONDS: number;
  /** Test switch: how likely an event of a stream gets lost, from 0 to 1. */
  SSE_DROP_PROBABILITY: number;
  /** Test switch: how long a simulated outage of event streams lasts. */
  SSE_OUTAGE_DURATION_MS: number;
}

export type EnvKey = keyof EnvRecord;

/** The facts that a process knows of itself before anything is configured. */
export interface EnvGround {
  /** The service's address without a path, such as "http://127.0.0.1:4600". */
  serviceUrl: string;
  isDesktop: boolean;
  isProduction: boolean;
  environmentName: string;
  basePath: string;
  /** The release that this is, where that isn't the version of its sources. */
  version?: string | undefined;
}

/** The port that the service listens on when nobody names another. */
export const DEFAULT_SERVICE_URL = "http://127.0.0.1:4600";

/** Keys whose values a build and its place decide, not a person. */
const FIXED_KEYS: ReadonlySet<string> = new Set<EnvKey>(["ENV_NAME", "DESKTOP_ENV", "PROD", "BASE_URL"]);

export function isEnvKeyOverridable(key: string): boolean {
  return !FIXED_KEYS.has(key);
}

/** The record as it stands without overrides: every address belongs to the one service. */
export function envDefaults(ground: EnvGround): EnvRecord {
  const service = new URL(ground.serviceUrl).origin;
  const socket = service.replace(/^http/, "ws");
  const version = ground.version ?? clientVersion();
  return {
    VERSION: version,
    CRASH_REPORT_DSN: "",
    CRASH_REPORT_RELEASE: `Korvel@${manifestVersion}`,
    PERSIST_RECORDINGS: false,
    LOG_LEVEL: undefined,
    RENDER_PROFILING_ENABLED: false,
    RELEASE_MANIFEST_URL: `${service}/app-releases/manifest.json`,
    DEEPGRAM_TRANSCRIPTION_VOICE_MODEL: "nova-3",
    KORVEL_SERVER_BASE_URL: service,
    KORVEL_SERVER_WS_BASE_URL: socket,
    KORVEL_API_BASE_URL: `${service}/api`,
    KORVEL_MCP_REDIRECT_BASE_URL: `${service}/integrations/mcp/callback`,
    KORVEL_WEB_BASE_URL: service,
    KORVEL_MARKETING_BASE_URL: service,
    COLLABORATION_SERVER_BASE_URL: `${socket}/ws`,
    VIDEO_SITE_BASE_URL: `${service}/trial-desk/videos`,
    TEAMS_MARKETPLACE_URL: "https://marketplace.microsoft.com/search/products?search=Korvel",
    TEAMS_ADMIN_CENTER_URL: "https://admin.teams.microsoft.com/policies/manage-apps",
    GOOGLE_CONTACTS_BASE_URL: "https://contacts.google.com",
    LOG_INGEST_URL: "",
    LOG_VIEW_URL: "",
    STAFF_DASHBOARD_URL: "",
    DESKTOP_ENV: ground.isDesktop,
    PROD: ground.isProduction,
    BASE_URL: ground.basePath,
    TRANSCRIPTION_DEBUGGING_LOGS: false,
    ENV_NAME: ground.environmentName,
    USER_AGENT: `Korvel-Client/${version} (+${service})`,
    INGRESS_EMAIL_DOMAIN: INGRESS_DOMAIN,
    NOTIF_WINDOW_DEV_TOOLS: false,
    TRANSCRIPTION_WINDOW_DEV_TOOLS: false,
    MAIN_APP_WINDOW_DEV_TOOLS: false,
    GLOBAL_ASK_WINDOW_DEV_TOOLS: false,
    LONG_RUNNING_RECORDING_WARNING_THRESHOLD_SECONDS: 3600,
    LONG_RUNNING_RECORDING_RETRY_WARNING_THRESHOLD_SECONDS: 1200,
    SSE_DROP_PROBABILITY: 0,
    SSE_OUTAGE_DURATION_MS: 30_000,
  };
}

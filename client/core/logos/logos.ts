import type { Connection } from "@/api/types";
import { useTheme } from "@/client/core/theme/theme";
import { env } from "@/shared/env/page-env";

/** The web app serves the pictures: records of the service name the same addresses. */
export const ASSETS = `${env.KORVEL_WEB_BASE_URL}/assets`;
const ICONS = `${ASSETS}/icons/`;

export const productLogoUrl = `${ASSETS}/logos/korvel-logo.png`;
export const productHomeLogoUrl = `${ASSETS}/logos/korvel-logo-home.svg`;
export const mcpLogoUrl = `${ASSETS}/logos/mcp-logo.svg`;
export const telegramLogoUrl = `${ASSETS}/logos/telegram-logo.svg`;
export const githubLogoUrl = `${ASSETS}/logos/github-logo.svg`;
export const businessAgentLogoUrl = `${ASSETS}/logos/meta-business-agent-logo.svg`;

const BUILTIN_KEYS: ReadonlySet<string> = new Set(["github", "meta_business_agent", "network", "web"]);
const BUILTIN_ADDRESSES: ReadonlySet<string> = new Set([githubLogoUrl, mcpLogoUrl, businessAgentLogoUrl]);

/** Built-in logos have one colour and are inverted in the dark theme. */
export function isBuiltinLogoKey(key: string | null | undefined): boolean {
  return BUILTIN_KEYS.has(key ?? "");
}

export function isBuiltinLogoAddress(address: string | null | undefined): boolean {
  return BUILTIN_ADDRESSES.has(address ?? "");
}

/** Our own icon pictures have one colour too. */
export function isStaticIconAddress(address: string | null | undefined): boolean {
  return isBuiltinLogoAddress(address) || Boolean(address?.startsWith(ICONS) && address.endsWith(".svg"));
}

/** The connection's logo for the theme in force. */
export function useConnectionLogoUrl(
  connection: Pick<Connection, "logo_url" | "logo_url_dark">,
): string | null {
  const isDark = useTheme().value === "dark";
  return (isDark && connection.logo_url_dark) || connection.logo_url || null;
}

import type { OrgConnection } from "@/api/types";

interface OrgConnectionDisplay {
  readonly name: string;
  /** Where it is on the web. */
  readonly url?: string | null | undefined;
  readonly linkAnalyticsId?: string;
  readonly iconUrl?: string | null | undefined;
}

/** How the outside service calls what an organisation has connected; null for what has no name there. */
export function orgConnectionDisplay({ name, data }: OrgConnection): OrgConnectionDisplay | null {
  switch (data.type) {
    case "slack":
      return {
        name: data.organization_name || data.organization_url || "Slack workspace",
        url: data.organization_url,
        linkAnalyticsId: "slack-workspace-external-link",
        iconUrl: data.icon_url,
      };
    case "github_installation":
      return {
        name: data.login || data.organization_url || "GitHub organization",
        url: data.organization_url,
        linkAnalyticsId: "github-organization-external-link",
        iconUrl: data.icon_url,
      };
    case "discord":
      return {
        name: data.organization_name || "Discord server",
        url: data.organization_url,
        linkAnalyticsId: "discord-installation-external-link",
      };
    case "linear":
      return {
        name: data.organization_name || "Linear workspace",
        url: data.organization_url,
        linkAnalyticsId: "linear-installation-external-link",
      };
    case "microsoft_teams":
      return { name: data.tenant_name || data.tenant_id || name };
    case "zoom":
      return { name: data.account_name || data.account_id || name };
    case "ingress_email":
      return null;
    default:
      // A service newer than this client knows further types.
      return { name };
  }
}

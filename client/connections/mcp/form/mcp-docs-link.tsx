/*
 * Renders a help icon that links to a server's documentation, or nothing when no address is given
 * or `checkedLink` returns no `href` for it.
 */
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/**
 * Serves as tooltip and as accessible name, since the link contains just an icon.
 */
const LABEL = "Learn how to connect to this MCP server";

/** Leads to what the server's makers write about connecting it. */
export function McpDocsLink({ docsUrl }: { readonly docsUrl?: string | null | undefined }) {
  const link = docsUrl ? checkedLink(docsUrl) : undefined;
  if (!link?.href) return null;
  return (
    <Tooltip content={LABEL} side="top">
      <ExternalLink {...link} aria-label={LABEL} analyticsId="custom-mcp-docs-link">
        <Icon name="IconCircleQuestionmark" size={14} className="text-icon-stroke" />
      </ExternalLink>
    </Tooltip>
  );
}

/*
 * Shows where a server is reached, with a button to copy it, and badges for its transport and its
 * way of signing in.
 */
import type { McpServer } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import { CopyButton } from "@/client/kit/basics/copy-button";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { DetailsSection } from "./details-section";

/**
 * Keyed by the protocol values of the API. A protocol that is missing here gets no badge, and the
 * rest of the section still shows.
 */
const PROTOCOL_LABELS: Readonly<Record<string, string>> = {
  stdio: "stdio",
  sse: "SSE",
  streamable_http: "Streamable HTTP",
};

const AUTH_LABELS: Readonly<Record<string, string>> = {
  custom: "Custom headers",
  oauth2: "OAuth2",
};

/** The way to a server. */
export function McpServerConnectionSection({ mcpServer }: { readonly mcpServer: McpServer }) {
  // Without an auth_type the lookup below finds no label, so the transport's badge stands alone.
  const { protocol, auth_type: authType = "", command, url } = mcpServer;
  const isCommand = protocol === "stdio";
  // A stdio server is started by a command, the others are reached by URL. When the value is
  // missing or empty, the whole row is left out, copy button included. A streamable_http server
  // with oauth2 shows its URL and the badges "Streamable HTTP" and "OAuth2".
  const endpoint = isCommand ? command : url;
  // A value that is newer than this client has no name here.
  const labels = [PROTOCOL_LABELS[protocol], AUTH_LABELS[authType]].filter((label) => label !== undefined);
  return (
    <DetailsSection title="Connection">
      <DetailList>
        {endpoint && (
          <DetailRow label={isCommand ? "Command" : "URL"}>
            <code className="min-w-0 select-text truncate rounded-sm bg-accent px-1.5 py-0.5 font-mono text-xs">
              {endpoint}
            </code>
            <Tooltip content="Copy to clipboard">
              <CopyButton
                variant="ghost"
                size="iconXs"
                text={endpoint}
                aria-label={isCommand ? "Copy command" : "Copy URL"}
                analyticsId="copy-mcp-server-endpoint"
                analyticsCategory="settings"
              />
            </Tooltip>
          </DetailRow>
        )}
        <DetailRow label="Transport">
          {labels.map((label) => (
            <Badge key={label} variant="outline" size="sm" className="uppercase">
              {label}
            </Badge>
          ))}
        </DetailRow>
      </DetailList>
    </DetailsSection>
  );
}

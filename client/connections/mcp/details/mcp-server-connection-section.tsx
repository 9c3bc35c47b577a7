import type { McpServer } from "@/api/types";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { Badge } from "@/client/kit/basics/badge";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { DetailsSection } from "./details-section";

const COPIED_MS = 1500;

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
  const { protocol, auth_type: authType = "", command, url } = mcpServer;
  const isCommand = protocol === "stdio";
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
            <CopyEndpointButton label={isCommand ? "Copy command" : "Copy URL"} endpoint={endpoint} />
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

interface CopyEndpointButtonProps {
  readonly label: string;
  readonly endpoint: string;
}

function CopyEndpointButton({ label, endpoint }: CopyEndpointButtonProps) {
  const [copy, isCopied] = useCopyToClipboard(COPIED_MS);
  const copyEndpoint = async () => {
    if (!(await copy(endpoint))) showErrorToast("Failed to copy to clipboard");
  };
  return (
    <Tooltip content="Copy to clipboard">
      <FeedbackButton
        variant="ghost"
        size="iconXs"
        aria-label={label}
        isConfirmed={isCopied}
        feedbackContent={<Icon name="IconCheckmark2" />}
        onClick={() => void copyEndpoint()}
        analyticsId="copy-mcp-server-endpoint"
        analyticsCategory="settings"
      >
        <Icon name="IconSquareBehindSquare2" className="text-icon-stroke" />
      </FeedbackButton>
    </Tooltip>
  );
}

/*
 * Puts a short question and a text link into a line, and opens a popover from the link with the
 * address of the MCP server. The same appMcpServerUrl is shown and handed to the copy button, so
 * people get the whole address even where the narrow popover cuts it off on screen.
 */
import { CopyButton } from "@/client/kit/basics/copy-button";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { appMcpServerUrl } from "@/client/things/connection/integration-utils";

/** Tells people how other tools reach what they know in Korvel. Stands in a line of text. */
export function McpServerInfo() {
  // A fragment adds no element of its own, so the words flow with the text around them. The
  // explicit blank is needed because JSX drops the line break between the question and the link.
  return (
    <>
      Using another AI tool?{" "}
      <Popover>
        <PopoverTrigger
          variant="link"
          size="fitContent"
          className="inline font-normal text-sm"
          analyticsId="korvel-mcp-server-info-trigger"
          analyticsCategory="settings"
        >
          Set up the Korvel MCP server
        </PopoverTrigger>
        <PopoverContent align="start" className="flex w-96 flex-col gap-2">
          <h3 className="font-medium">Korvel MCP Server</h3>
          <p className="text-pretty text-secondary-foreground">
            The Korvel MCP Server allows you to connect your favorite AI tools to Korvel, so you can search
            through your canvases and action items from any MCP compatible client.
          </p>
          <div className="flex min-w-0 items-center gap-2">
            <span>URL:</span>
            <code className="min-w-0 flex-1 select-text truncate font-mono text-xs">{appMcpServerUrl}</code>
            <CopyButton
              text={appMcpServerUrl}
              copiedMessage="MCP server URL copied to clipboard"
              variant="ghost"
              size="iconXs"
              aria-label="Copy MCP server URL"
              analyticsId="copy-mcp-server-url"
              analyticsCategory="settings"
            />
          </div>
        </PopoverContent>
      </Popover>
    </>
  );
}

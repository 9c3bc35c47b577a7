/*
 * Renders the server's name beside its endpoint, which is a command or a URL depending on the
 * kind. Edits go up as partial changes for the caller to merge. For a stored server the endpoint
 * is disabled with a reason while the name stays editable, which matches `changedServerBody`: it
 * sends a name but neither a URL nor a command.
 */
import { SetupField } from "@/client/connections/setup/setup-form";
import { Input } from "@/client/kit/forms/input";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import type { McpServerForm } from "./mcp-server-form";

interface McpServerNameAndEndpointFieldsProps {
  /**
   * Holds URL and command side by side whatever the kind, so switching the kind swaps the input
   * without clearing the other value.
   */
  readonly form: Pick<McpServerForm, "kind" | "name" | "url" | "command">;
  readonly onChange: (changes: Partial<McpServerForm>) => void;
  /** Then it stays where it is. */
  readonly isStored: boolean;
}

export function McpServerNameAndEndpointFields({
  form: { kind, name, url, command },
  onChange,
  isStored,
}: McpServerNameAndEndpointFieldsProps) {
  // For the two endpoint inputs. The name input doesn't take these props because `disabled` would
  // lock it for stored servers. `as const` keeps "off" a literal type instead of widening it to
  // string.
  const common = { autoComplete: "off", spellCheck: false, disabled: isStored, className: "w-full" } as const;
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <SetupField id="server-name" label="Server Name">
        <Input
          id="server-name"
          autoComplete="off"
          maxLength={MAX_NAME_LENGTH}
          placeholder="Give MCP server a name"
          value={name}
          onChange={(event) => onChange({ name: event.target.value })}
          analyticsId="custom-mcp-server-name-input"
        />
      </SetupField>
      {kind === "stdio" ? (
        <SetupField id="server-command" label="Command">
          <DisabledReason reason={isStored ? "To use a different command, add a new MCP server." : null}>
            <Input
              {...common}
              id="server-command"
              placeholder="e.g. npx -y @scope/mcp-server"
              value={command}
              onChange={(event) => onChange({ command: event.target.value })}
              analyticsId={isStored ? "custom-mcp-server-command-display" : "custom-mcp-server-command-input"}
            />
          </DisabledReason>
        </SetupField>
      ) : (
        <SetupField id="server-url" label="Server URL">
          <DisabledReason reason={isStored ? "To use a different URL, add a new MCP server." : null}>
            <Input
              {...common}
              id="server-url"
              inputMode="url"
              placeholder="Enter MCP server URL"
              value={url}
              onChange={(event) => onChange({ url: event.target.value })}
              analyticsId="custom-mcp-server-url-input"
            />
          </DisabledReason>
        </SetupField>
      )}
    </div>
  );
}

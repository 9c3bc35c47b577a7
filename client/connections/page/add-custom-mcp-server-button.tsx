/*
 * Renders the button that opens the dialog for adding a custom MCP server, limited to the kinds
 * that the policy answer permits. The state of that one query decides the outcome: a permitted
 * kind or a failed query gives a working button, while a pending query or a policy without any
 * kind gives a disabled one that tells why.
 */
import { CustomMcpServerDialog } from "@/client/connections/mcp/custom-mcp-server-dialog";
import { useApiQuery } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";

/** Adds a server of the user's own, of the kinds that the organization allows. */
export function AddCustomMcpServerButton() {
  const { data, isPending, isError } = useApiQuery("get", "/mcp/custom_server_policy");
  const policy = data?.data;
  // The service checks it again: a failure here must not keep anybody from adding a server.
  const kinds = [
    (isError || policy?.remote_enabled) && "remote",
    (isError || policy?.stdio_enabled) && "stdio",
  ].filter((kind) => kind === "remote" || kind === "stdio");

  const look = { size: "compact", analyticsCategory: "settings" } as const;
  if (kinds.length > 0) {
    return (
      <CustomMcpServerDialog
        mode="create"
        allowedServerKinds={kinds}
        trigger={
          <Button {...look} analyticsId="add-custom-mcp-server">
            <Icon name="IconPlusSmall" />
            Add Custom MCP Server
          </Button>
        }
      />
    );
  }
  // Two cases get this far: the answer is still awaited, or it permits neither kind. A failed
  // query can't, since it puts both kinds in the list above.
  const reason = isPending
    ? "Checking your organization settings…"
    : "Custom MCP servers have been disabled by your organization admins.";
  return (
    <DisabledReason reason={reason}>
      <Button {...look} disabled>
        <Icon
          name={isPending ? "IconLoader" : "IconLock"}
          className={isPending ? "animate-spin" : undefined}
        />
        Add Custom MCP Server
      </Button>
    </DisabledReason>
  );
}

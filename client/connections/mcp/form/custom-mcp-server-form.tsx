/*
 * Lets a person add an MCP server by hand, connect one from a listing, or edit a stored one, all
 * with the same fields. The mode and the presence of a server decide which of the three it is, and
 * with it the title, the button's words and the fields shown. One form object holds all input, and
 * fields report partial changes that are merged into it. On submit the object becomes a request
 * body, which saveMcpServer sends while save tracks the progress.
 */
import { useState } from "react";
import type { Connection, McpServer } from "@/api/types";
import { saveMcpServer } from "@/client/connections/mcp/save-mcp-server";
import { SetupForm } from "@/client/connections/setup/setup-form";
import { ShareWithOrgField } from "@/client/connections/setup/share-with-org-field";
import { useSetupSaving } from "@/client/connections/setup/use-setup-saving";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { DialogDescription, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { getConnectionSetupHelp } from "@/client/things/connection/connection";
import { headerTemplateOf, urlTemplateOf } from "./listing-templates";
import { McpApiKeyHeaderField } from "./mcp-api-key-header-field";
import { McpCustomOAuthClientFields } from "./mcp-custom-oauth-client-fields";
import { McpDescriptionField } from "./mcp-description-field";
import { McpCustomHeadersEditor, McpEnvironmentVariablesEditor } from "./mcp-entries-editors";
import {
  changedServerBody,
  isServerComplete,
  type McpServerForm,
  type McpServerKind,
  newServerBody,
  newServerForm,
  serverFormOf,
  takesVariables,
} from "./mcp-server-form";
import { McpServerKindField } from "./mcp-server-kind-field";
import { McpServerNameAndEndpointFields } from "./mcp-server-name-and-endpoint-fields";
import { McpStoreUrlField } from "./mcp-store-url-field";
import { SetupHelp } from "./setup-help";

const REMOTE_ONLY: readonly McpServerKind[] = ["remote"];

interface CustomMcpServerFormProps {
  readonly mode: "create" | "edit";
  /**
   * In edit mode the server that is stored; in create mode a listed one that serves as a template.
   * Without it the form starts blank and asks for the kind of server.
   */
  readonly server?: McpServer | undefined;
  readonly connection?: Connection | undefined;
  /**
   * The first kind is the one preselected in a new form; an empty list falls back to "remote".
   */
  readonly allowedServerKinds?: readonly McpServerKind[] | undefined;
  readonly onClose: () => void;
}

export function CustomMcpServerForm({
  mode,
  server,
  connection,
  allowedServerKinds = REMOTE_ONLY,
  onClose,
}: CustomMcpServerFormProps) {
  // Set just when an existing server is changed. A template in create mode leaves it undefined, so
  // the save carries no id and the texts speak of connecting.
  const stored = mode === "edit" ? server : undefined;
  // Keeps the server as it was when the form opened, while stored follows the prop. Both go to
  // changedServerBody, so it has the state the input started from next to the present one.
  const [opened] = useState(stored);
  // The initializer runs once, so a server that is loaded anew meanwhile doesn't overwrite what
  // has been typed.
  const [form, setForm] = useState<McpServerForm>(() =>
    opened ? serverFormOf(opened) : newServerForm(server, allowedServerKinds[0] ?? "remote"),
  );
  // Builds on the current state, not on that of the last render, so changes made in quick
  // succession add up. The merge is shallow: a change to oauth must bring the whole object, which
  // is why its field spreads the old one first.
  const change = (changes: Partial<McpServerForm>) => setForm((current) => ({ ...current, ...changes }));
  const { isSaving, save } = useSetupSaving("Failed to add MCP server");
  // Catches nothing itself, so a failure reaches save, which runs it.
  const submit = async () => {
    const body = stored && opened ? changedServerBody(form, opened, stored) : newServerBody(form, server);
    const isConnected = await saveMcpServer(body, stored?.id);
    // A save can finish without a connection; there is no success toast then.
    if (isConnected) showSuccessToast(`MCP server ${stored ? "updated" : "added"} successfully!`);
  };

  const { kind, headers, variables, oauth } = form;
  const isRemote = kind === "remote";
  // Chooses between the editors: variables for a server that takes them, otherwise headers. It
  // also hides the OAuth client fields.
  const hasVariables = takesVariables(kind, server);
  // Writes to the same headers as the general editor, so the key field replaces that editor, and
  // the OAuth fields are left out too.
  const keyTemplate = headerTemplateOf(server);
  // Skipped for a stored server, whose URL is already settled; for a new one the field fills the
  // form's url.
  const storeTemplate = stored ? undefined : urlTemplateOf(server);
  const setupHelp = connection && getConnectionSetupHelp(connection);
  return (
    <>
      <DialogHeader>
        <DialogTitle className="wrap-anywhere">{titleOf(mode, server)}</DialogTitle>
        {!server && (
          <DialogDescription>
            Korvel uses the tools that the server offers, in chats and automations.
          </DialogDescription>
        )}
      </DialogHeader>
      <SetupForm
        submitLabel={stored ? "Save" : server ? "Connect" : "Add server"}
        savingLabel={stored ? "Saving..." : server ? "Connecting..." : "Adding..."}
        canSubmit={isServerComplete(form)}
        isSaving={isSaving}
        onSubmit={() => void save(submit, onClose)}
        onCancel={onClose}
        analyticsId="custom-mcp-submit-button"
      >
        {!server && (
          <McpServerKindField
            kind={kind}
            allowedKinds={allowedServerKinds}
            onChange={(next) => change({ kind: next })}
          />
        )}
        {setupHelp && !stored && <SetupHelp>{setupHelp}</SetupHelp>}
        {storeTemplate && (
          <McpStoreUrlField template={storeTemplate} onUrlChange={(url) => change({ url })} />
        )}
        {keyTemplate && (
          <McpApiKeyHeaderField
            template={keyTemplate}
            headers={headers}
            onChange={(next) => change({ headers: next })}
            docsUrl={server?.docs_url}
          />
        )}
        <McpServerNameAndEndpointFields form={form} onChange={change} isStored={stored !== undefined} />
        <McpDescriptionField
          description={form.description}
          onChange={(description) => change({ description })}
        />
        {hasVariables ? (
          <McpEnvironmentVariablesEditor
            entries={variables}
            onChange={(next) => change({ variables: next })}
          />
        ) : (
          // A listed server wants its key and nothing else.
          !keyTemplate && (
            <McpCustomHeadersEditor
              entries={headers}
              onChange={(next) => change({ headers: next })}
              docsUrl={server?.docs_url}
            />
          )
        )}
        <ShareWithOrgField
          id="custom-mcp-share-with-org"
          checked={form.isSharedWithOrg}
          onChange={(isSharedWithOrg) => change({ isSharedWithOrg })}
          analyticsId="custom-mcp-share-with-org-switch"
        />
        {isRemote && !hasVariables && !keyTemplate && (
          <McpCustomOAuthClientFields
            client={oauth}
            onChange={(changes) => change({ oauth: { ...oauth, ...changes } })}
            hasExistingSecret={stored?.has_custom_oauth_client_secret ?? false}
          />
        )}
      </SetupForm>
    </>
  );
}

/**
 * Without a server the mode makes no difference. A server named "Docs" gives "Edit Docs" or
 * "Connect to Docs".
 */
function titleOf(mode: "create" | "edit", server: McpServer | undefined): string {
  if (!server) return "Add custom MCP server";
  return mode === "edit" ? `Edit ${server.name}` : `Connect to ${server.name}`;
}

/*
 * Draws the setup form for Datadog and turns what is chosen in it into an MCP server to save. One
 * form object holds region, toolsets and sharing; each field is controlled and hands back a copy
 * of that object with its own part replaced. The server is derived from the object on each render,
 * so the button's state and the saved value come from the same choice. Submitting passes the
 * server to saveMcpServer through save, which also receives onClose.
 */
import { useState } from "react";
import type { Connection } from "@/api/types";
import { saveMcpServer } from "@/client/connections/mcp/save-mcp-server";
import { SetupField, SetupForm } from "@/client/connections/setup/setup-form";
import { ShareWithOrgField } from "@/client/connections/setup/share-with-org-field";
import { useSetupSaving } from "@/client/connections/setup/use-setup-saving";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { DialogDescription, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { datadogFormDefaults, datadogRegions, datadogServer } from "./datadog-server";
import { DatadogToolsetPicker } from "./datadog-toolset-picker";

interface DatadogFormProps {
  readonly connection: Connection;
  /**
   * Serves two paths: Cancel calls it directly, and a submit hands it to save along with the work
   * to do.
   */
  readonly onClose: () => void;
}

export function DatadogForm({ connection, onClose }: DatadogFormProps) {
  // Starts with us1, all toolsets and sharing switched on, so the form can be submitted without
  // touching a field.
  const [form, setForm] = useState(datadogFormDefaults);
  const { isSaving, save } = useSetupSaving("Failed to connect to Datadog");
  // Undefined when the region isn't in datadogRegions, which disables the button. An empty toolset
  // choice still yields a server here, one with the plain URL of the whole server; that is why
  // canSubmit also asks for at least one toolset.
  const server = datadogServer(form);
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex items-center gap-2">
          <ConnectionLogo connection={connection} fallbackUrl={mcpLogoUrl} className="size-5" />
          Connect to Datadog
        </DialogTitle>
        <DialogDescription>
          Monitor and analyze your infrastructure, applications, logs, and security.
        </DialogDescription>
      </DialogHeader>
      <SetupForm
        submitLabel="Connect"
        savingLabel="Connecting..."
        canSubmit={server !== undefined && form.toolsets.length > 0}
        isSaving={isSaving}
        onSubmit={() => server && void save(() => saveMcpServer(server), onClose)}
        onCancel={onClose}
        analyticsId="datadog-mcp-connect-button"
      >
        <SetupField id="datadog-region" label="Your Datadog Region">
          <Select
            items={datadogRegions}
            value={form.region}
            onValueChange={(region) => region && setForm({ ...form, region })}
          >
            <SelectTrigger
              id="datadog-region"
              className="h-9 w-full"
              analyticsId="datadog-mcp-region-select"
              analyticsCategory="connections"
            >
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {datadogRegions.map(({ value, label }) => (
                <SelectItem
                  key={value}
                  value={value}
                  analyticsId={`datadog-mcp-region-${value}`}
                  analyticsCategory="connections"
                >
                  {label}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </SetupField>
        <DatadogToolsetPicker
          selected={form.toolsets}
          onChange={(toolsets) => setForm({ ...form, toolsets })}
        />
        <ShareWithOrgField
          id="datadog-share-with-org"
          checked={form.isSharedWithOrg}
          onChange={(isSharedWithOrg) => setForm({ ...form, isSharedWithOrg })}
          analyticsId="datadog-mcp-share-with-org-switch"
        />
      </SetupForm>
    </>
  );
}

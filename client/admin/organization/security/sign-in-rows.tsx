/*
 * Shows how members sign in: a row for single sign-on, a row for the directory, and below them the
 * switches for what the directory keeps in step. Connections and directories come from separate
 * queries and are brought into one `Provider` shape, so `ProviderRow` can draw both. Its button
 * passes the row's purpose to `openSetup`, while the switches save through `setOrg`. Without a
 * directory the switches are left out.
 */
import type { IdentitySetupRequest, ScimSyncedAttributes } from "@/api/types";
import { useOrganizationDirectories } from "@/client/admin/people/groups/use-organization-directories";
import { useApiQuery } from "@/client/core/api/queries";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { securitySettingsSearchEntries as entries } from "@/client/things/setting/search-entries/security";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";
import { type OrgSettings, OrgSwitchRow } from "../org-settings-row";
import { providerTypeLabel } from "./provider-type-label";
import type { IdentitySetup } from "./use-identity-setup";

/**
 * `field` is the key in `scim_synced_attributes` and also ends the switch's id, as in
 * `scim-synced-role`.
 */
const SYNCED: readonly {
  readonly field: keyof ScimSyncedAttributes;
  readonly setting: SettingsSearchEntry;
}[] = [
  { field: "name", setting: entries.scimName },
  { field: "role", setting: entries.scimRole },
  { field: "title", setting: entries.scimTitle },
];

/** Single sign-on, and the directory with what it keeps in step. */
export function SignInRows({ org, setOrg, disabledReason, ...setup }: OrgSettings & IdentitySetup) {
  // Empty while the query is loading or when its first load has failed; the row and its button are
  // drawn all the same.
  const connections = useApiQuery("get", "/organization/sso_connections").data?.data ?? [];
  const { directories, hasDirectories } = useOrganizationDirectories();
  // May be missing: a switch then reads false, and spreading it adds nothing. Otherwise the other
  // attributes are sent along with the changed one: with `{ name: true }`, turning on the role
  // sends `{ name: true, role: true }`.
  const synced = org.scim_synced_attributes;
  const row = { ...setup, disabledReason };
  return (
    <>
      <ProviderRow
        {...row}
        setting={entries.sso}
        purpose="sso"
        action="Configure SSO"
        providers={connections.map(({ state, ...provider }) => ({
          ...provider,
          isActive: state === "active",
        }))}
      />
      <ProviderRow
        {...row}
        setting={entries.scim}
        purpose="directory"
        action="Configure SCIM"
        providers={directories.map((directory) => ({ ...directory, isActive: true }))}
      />
      {hasDirectories &&
        SYNCED.map(({ field, setting }) => (
          <OrgSwitchRow
            key={field}
            setting={setting}
            id={`scim-synced-${field}`}
            checked={synced?.[field] ?? false}
            onChange={(on) => void setOrg({ scim_synced_attributes: { ...synced, [field]: on } })}
            disabledReason={disabledReason}
          />
        ))}
    </>
  );
}

interface Provider {
  readonly id?: string;
  readonly name?: string | null;
  readonly type?: string;
  /**
   * Comes from `state` for a connection; a directory counts as active whenever it is listed.
   */
  readonly isActive: boolean;
}

interface ProviderRowProps extends IdentitySetup, Pick<OrgSettings, "disabledReason"> {
  readonly setting: SettingsSearchEntry;
  /**
   * Goes to the identity setup and into the button's analytics id, as in `configure-sso`.
   */
  readonly purpose: IdentitySetupRequest["purpose"];
  readonly action: string;
  readonly providers: readonly Provider[];
}

function ProviderRow({
  setting,
  purpose,
  action,
  providers,
  disabledReason,
  openSetup,
  isOpening,
}: ProviderRowProps) {
  // With a name, the type stands beside it: “Staff” of type `genericScim` is followed by “Generic
  // SCIM”. Without one, the type's label is shown once, in the name's place. An empty list draws
  // nothing below the row.
  return (
    <SettingsRow
      setting={setting}
      below={
        providers.length > 0 && (
          <ul className="flex flex-col">
            {providers.map(({ id, name, type = "", isActive }) => (
              <li key={id} className="flex min-h-9 items-center gap-2 border-border border-t text-sm">
                <span className="wrap-anywhere min-w-0">{name || providerTypeLabel(type)}</span>
                {name && type && (
                  <span className="truncate text-secondary-foreground">{providerTypeLabel(type)}</span>
                )}
                <Badge variant={isActive ? "success" : "outline"} size="sm" className="ml-auto">
                  {isActive ? "Active" : "Inactive"}
                </Badge>
              </li>
            ))}
          </ul>
        )
      }
    >
      <DisabledReason reason={disabledReason}>
        <Button
          variant="outline"
          size="sm"
          onClick={() => openSetup(purpose)}
          disabled={disabledReason !== null || isOpening}
          analyticsId={`configure-${purpose}`}
          analyticsCategory="settings"
        >
          {action}
        </Button>
      </DisabledReason>
    </SettingsRow>
  );
}

/*
 * Draws the rows of the organisation's settings in two shapes, one around a field given as
 * children and one around a switch. Both hand `disabledReason` to the tooltip wrapper, so a row
 * stays visible to somebody who can't change it and can say why.
 */
import type { ReactNode } from "react";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsField, SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";

export interface OrgSettings extends Pick<UserAndOrgSettings, "org" | "setOrg"> {
  /** Why the signed-in person can't change the organisation; null for admins. */
  readonly disabledReason: string | null;
}

interface OrgFieldRowProps extends Pick<OrgSettings, "disabledReason"> {
  readonly setting: SettingsSearchEntry;
  readonly id?: string;
  readonly children: ReactNode;
}

/** A setting with a field at its end; fields under each other are equally wide. */
export function OrgFieldRow({ setting, id, disabledReason, children }: OrgFieldRowProps) {
  // The reason only wraps the field here. Whoever passes `children` has to disable the field
  // itself, unlike in OrgSwitchRow.
  return (
    <SettingsRow setting={setting} htmlFor={id} className="py-3">
      <SettingsField>
        <DisabledReason reason={disabledReason} className="grid grid-cols-1">
          {children}
        </DisabledReason>
      </SettingsField>
    </SettingsRow>
  );
}

interface OrgSwitchRowProps extends Pick<OrgSettings, "disabledReason"> {
  readonly setting: SettingsSearchEntry;
  readonly id: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
}

export function OrgSwitchRow({ setting, disabledReason, ...control }: OrgSwitchRowProps) {
  // One id links the row to its switch and names it in analytics. Only null enables the switch: an
  // empty reason would still disable it.
  return (
    <SettingsRow setting={setting} htmlFor={control.id}>
      <DisabledReason reason={disabledReason}>
        <SettingsSwitch {...control} analyticsId={control.id} disabled={disabledReason !== null} />
      </DisabledReason>
    </SettingsRow>
  );
}

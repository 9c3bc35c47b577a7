/*
 * Shows the organisation's name, its verified domains and its logo. Name and logo are changed here
 * through `setOrg`; the domains come from a query of their own and can just be read, with a link
 * to the page where they are managed.
 */
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { AppLink } from "@/client/kit/basics/app-link";
import { Input } from "@/client/kit/forms/input";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { organizationSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/organization";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { OrgFieldRow, type OrgSettings } from "../org-settings-row";
import { OrgLogoField } from "./org-logo-field";

const NAME_ID = "org-name";

/** By what others know the organisation. */
export function OrgIdentityRows(settings: OrgSettings) {
  const { disabledReason } = settings;
  return (
    <>
      <OrgFieldRow setting={entries.name} id={NAME_ID} disabledReason={disabledReason}>
        <NameField {...settings} />
      </OrgFieldRow>
      <DomainsRow />
      <SettingsRow setting={entries.logo}>
        <DisabledReason reason={disabledReason}>
          <OrgLogoField {...settings} />
        </DisabledReason>
      </SettingsRow>
    </>
  );
}

/** An organisation always has a name: while the field is empty, the last one stays. */
function NameField({ org, setOrg, disabledReason }: OrgSettings) {
  // `null` while nobody is typing, when the field shows `org.name`. An empty string is something
  // else, a field just cleared, which `??` leaves empty. Leaving the field goes back to `null`, so
  // a cleared one shows the stored name again.
  const [typed, setTyped] = useState<string | null>(null);
  // Saves while the reader types, trimmed, but keeps the text in the field as typed. Without that,
  // the blank in "North " would vanish before "Team" could follow. Text that is empty or equals
  // the stored name once trimmed isn't sent.
  const type = (text: string) => {
    setTyped(text);
    const name = text.trim();
    if (name && name !== org.name) void setOrg({ name });
  };
  return (
    <Input
      id={NAME_ID}
      value={typed ?? org.name}
      onChange={(event) => type(event.target.value)}
      onBlur={() => setTyped(null)}
      maxLength={MAX_NAME_LENGTH}
      disabled={disabledReason !== null}
      autoComplete="off"
      analyticsId={NAME_ID}
      analyticsCategory="settings"
      className="h-8"
    />
  );
}

function DomainsRow() {
  const { data } = useApiQuery("get", "/organization/domains");
  // Undefined until the answer is in, which leaves the row blank; "No verified domains" appears
  // once an empty list is certain.
  const verified = data?.data.filter(({ state }) => state === "verified").map(({ domain }) => domain);
  return (
    <SettingsRow
      setting={entries.domains}
      subTitle={
        <AppLink
          to="/settings/org/security"
          analyticsId="org-domains-security-link"
          analyticsCategory="settings"
          className="font-normal text-xs"
        >
          Manage in Security
        </AppLink>
      }
    >
      <span className="wrap-anywhere text-secondary-foreground text-sm">
        {verified?.length === 0 ? "No verified domains" : verified?.join(", ")}
      </span>
    </SettingsRow>
  );
}

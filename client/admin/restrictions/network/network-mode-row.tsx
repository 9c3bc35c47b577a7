/*
 * Offers the modes in which the network is on and saves the chosen one to the organisation. The
 * shown value comes straight from org and no copy is held here, so the select changes when the
 * organisation does. Blocking everything isn't among the choices, because the switch on the
 * settings page sets that mode and the page leaves this row out while it holds.
 */
import type { NetworkMode } from "@/api/types";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { networkSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/network";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { env } from "@/shared/env/page-env";

/**
 * Shared by the rows of the network page, which spreads its organisation settings into them.
 */
export interface NetworkRowProps extends Pick<UserAndOrgSettings, "org" | "setOrg"> {
  /**
   * Null means that the setting may be changed. Any text both disables the control and is given as
   * the reason.
   */
  readonly disabledReason: string | null;
}

/** Modes in which there is a network at all. */
const MODES: readonly {
  /**
   * Sent as network_mode when chosen, and compared with the organisation's mode to find the
   * current item.
   */
  readonly value: NetworkMode;
  readonly label: string;
  readonly analyticsId: string;
}[] = [
  { value: "allow_all", label: "Allow all", analyticsId: "computer-network-mode-allow-all" },
  {
    value: "trusted_sources",
    label: "Trusted sources",
    analyticsId: "computer-network-mode-trusted-sources",
  },
  { value: "manual", label: "Specify manually", analyticsId: "computer-network-mode-manual" },
];

/**
 * Ties the label of the row to the select's trigger; both must use the same id.
 */
const SELECT_ID = "computer-network-mode";

/** Chooses by which rule domains are allowed. */
export function NetworkModeRow({ org, setOrg, disabledReason }: NetworkRowProps) {
  // A mode that isn't set is handed to the select as null, not undefined, which in React usually
  // stands for an uncontrolled input.
  return (
    <SettingsRow
      setting={entries.allowlist}
      htmlFor={SELECT_ID}
      subTitle={
        <>
          {entries.allowlist.description}{" "}
          <ExternalLink
            href={`${env.KORVEL_API_BASE_URL}/network/trusted-sources`}
            analyticsId="network-trusted-sources-list"
            analyticsCategory="settings"
            className="font-normal text-xs"
          >
            View full list of trusted domains
          </ExternalLink>
        </>
      }
    >
      <DisabledReason reason={disabledReason}>
        <Select
          items={MODES}
          value={org.network_mode ?? null}
          onValueChange={(mode) => {
            // The select can also report that nothing is chosen; then nothing is sent and the
            // stored mode stays.
            if (mode) void setOrg({ network_mode: mode });
          }}
          disabled={disabledReason !== null}
        >
          <SelectTrigger
            id={SELECT_ID}
            analyticsId="computer-network-mode-select-trigger"
            analyticsCategory="settings"
          >
            <SelectValue />
          </SelectTrigger>
          <SelectContent align="end">
            {MODES.map(({ value, label, analyticsId }) => (
              <SelectItem key={value} value={value} analyticsId={analyticsId} analyticsCategory="settings">
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </DisabledReason>
    </SettingsRow>
  );
}

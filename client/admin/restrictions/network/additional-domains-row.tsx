/*
 * Shows the organisation's allowed domains as tags and saves the whole list whenever it changes.
 * The service keeps the list as one string with a domain per line; the hook here splits it for the
 * tags and joins it again for saving. While a save is under way the hook shows the list that was
 * asked for instead of the stored one.
 */
import { useState } from "react";
import { TagsInput } from "@/client/kit/forms/tags-input";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { networkSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/network";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { validateAllowlistExpression } from "@/shared/network-access/allowlist";
import type { NetworkRowProps } from "./network-mode-row";

const EXAMPLES = [
  ["example.com", "Allow specific domain"],
  ["*.example.com", "Allow all subdomains"],
  ["https://docs.example.com", "Explicit HTTPS (optional)"],
] as const;

/** The organisation's own list of domains. */
export function AdditionalDomainsRow({ disabledReason, ...settings }: NetworkRowProps) {
  // The rest of the props carries org and setOrg, which the hook needs; disabledReason is kept
  // apart for the input.
  const [domains, saveDomains] = useAllowedDomains(settings);
  const [text, setText] = useState("");
  return (
    <SettingsRow
      setting={entries.additionalDomains}
      scrollBlock="start"
      below={
        <div className="flex flex-col gap-3">
          <DisabledReason reason={disabledReason} className="w-full">
            <TagsInput
              value={domains.map((domain) => ({ label: domain, value: domain }))}
              onValueChange={(values) => void saveDomains(values)}
              inputValue={text}
              setInputValue={setText}
              onValidate={validateAllowlistExpression}
              allowsNewTags
              placeholder="example.com"
              disabled={disabledReason !== null}
            />
          </DisabledReason>
          <FormatExamples />
        </div>
      }
    />
  );
}

/** The list as it was last wanted, until the service has answered: a second domain joins the first at once. */
function useAllowedDomains({
  org,
  setOrg,
}: Pick<UserAndOrgSettings, "org" | "setOrg">): [string[], (domains: string[]) => Promise<void>] {
  // Null means that no save is pending and the stored list counts. An empty string is different:
  // it is a wanted list without domains, which is why the next line uses ?? and not ||.
  const [wanted, setWanted] = useState<string | null>(null);
  const lines = (wanted ?? org.allowed_url_patterns ?? "").split("\n");
  const save = async (domains: string[]) => {
    const list = domains.join("\n");
    // Set before the request, so the next edit starts from this list. With "a" stored, adding "b"
    // and at once "c" sends "a, b" and then "a, b, c"; without it the second save would drop "b".
    setWanted(list);
    await setOrg({ allowed_url_patterns: list });
    // A list that is wanted since then waits for its own answer.
    setWanted((latest) => (latest === list ? null : latest));
  };
  // Splitting an empty string gives one empty line, which the filter removes, so an empty list
  // shows no tags. Repeated lines are shown once, at their first place, since each domain is also
  // the value of its tag.
  return [[...new Set(lines.filter((line) => line.trim() !== ""))], save];
}

function FormatExamples() {
  return (
    <div className="text-secondary-foreground text-xs">
      <p className="mb-1">Format examples:</p>
      <ul className="flex flex-col gap-1.5">
        {EXAMPLES.map(([expression, meaning]) => (
          <li key={expression}>
            <code className="rounded-sm bg-muted px-1">{expression}</code> - {meaning}
          </li>
        ))}
      </ul>
    </div>
  );
}

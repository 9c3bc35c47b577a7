/*
 * Turns typed text into one pick for the audience of a listing. The text drives a search for
 * people and groups, whose results are joined with the options for the whole organisation and the
 * admins, less those who are in the audience already. The pick goes to the caller as a string in
 * the form that addAudienceEntry parses. Nothing is added here: an option goes away once the
 * caller passes the longer audience back.
 */
import { useState } from "react";
import { useSession } from "@/client/core/session/session";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { InputAutocomplete } from "@/client/kit/pickers/input-autocomplete";
import { useGranteeSearch } from "@/client/things/person/use-grantee-search";
import {
  adminsGrantOption,
  groupGrantOption,
  organizationGrantOption,
  userGrantOption,
} from "@/client/things/sharing/model/grant-options";
import { audienceEntryKey, type ListingAudienceEntry } from "./audience";

interface AudiencePickerProps {
  /** Whoever is in it isn't offered. */
  readonly audience: readonly ListingAudienceEntry[];
  /** Called with what `addAudienceEntry` takes. */
  readonly onPick: (picked: string) => void;
  readonly disabled: boolean;
}

/** The field in which those are looked for to whom a listing is offered. */
export function AudiencePicker({ audience, onPick, disabled }: AudiencePickerProps) {
  const [text, setText] = useState("");
  const search = text.trim();
  const logo = useSession().user?.organization?.icon_file;
  const organizationName = useOrganizationName();
  const { users, groups, isLoading } = useGranteeSearch(text, { includeGroups: true });
  // Keys such as user:7 have the same form as the values given to people and groups below, so one
  // filter on the values covers both. The key of the admins is admins: and not the __admins__ that
  // addAudienceEntry takes, so their option has to be told separately that they are taken.
  const taken = new Set(audience.map(audienceEntryKey));
  const options = [
    ...organizationGrantOption({
      search,
      alreadyChosen: false,
      organizationName,
      organizationLogoUrl: logo?.signed_url,
    }),
    ...adminsGrantOption(search, taken.has(audienceEntryKey({ grantee_type: "admins" }))),
    ...groups.map((group) => groupGrantOption(group, `group:${group.id}`)),
    ...users.map((user) => ({ ...userGrantOption(user), value: `user:${user.id}` })),
  ];
  return (
    <InputAutocomplete
      selectedValue=""
      onSelectedValueChange={(value) => value && onPick(value)}
      searchValue={text}
      onSearchValueChange={setText}
      // The key of a person or group in an audience is what picks them.
      items={options.filter(({ value }) => !taken.has(value))}
      isLoading={isLoading}
      placeholder="Add people or groups..."
      emptyMessage="No users found"
      clearOnSelect
      disabled={disabled}
    />
  );
}

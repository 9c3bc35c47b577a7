/*
 * Offers a search field whose suggestions are those who don't have access yet, and reports the one
 * picked as a typed selection. The text feeds the grantee search, its results are filtered against
 * the current permissions, and the value of the picked option is matched back to a group or user.
 * It grants nothing itself: the caller does that in onSelect.
 */
import { useState } from "react";
import type { CanvasPermission, Group, User } from "@/api/types";
import { type AutocompleteItem, InputAutocomplete } from "@/client/kit/pickers/input-autocomplete";
import { useGranteeSearch } from "@/client/things/person/use-grantee-search";
import {
  ADMINS_OPTION,
  adminsGrantOption,
  groupGrantOption,
  userGrantOption,
} from "@/client/things/sharing/model/grant-options";
import { hasAdminsGrant, hasGroupGrant, hasUserGrant } from "@/client/things/sharing/model/grants";

export type GranteeSelection =
  | { readonly grantee_type: "user"; readonly user: User }
  | { readonly grantee_type: "group"; readonly group: Group }
  | { readonly grantee_type: "admins" };

/** What a view offers beside people, groups and admins. */
interface FurtherOptions {
  /** Asked once the search is over. Those it found are given whether they have access already or not. */
  readonly optionsFor: (search: string, users: readonly User[]) => readonly AutocompleteItem[];
  /**
   * Gets any picked value that is neither the admins option nor the id of a found group or user.
   */
  readonly onSelect: (value: string) => void;
}

interface GranteePickerProps {
  /** Whoever is in this list isn't offered. */
  readonly permissions: readonly CanvasPermission[];
  readonly onSelect: (selection: GranteeSelection) => unknown;
  readonly excludeUserIds?: readonly string[];
  readonly disabled?: boolean;
  readonly further?: FurtherOptions;
}

/** The field in which people and groups are looked for who are to get access. */
export function GranteePicker({
  permissions,
  onSelect,
  excludeUserIds = [],
  disabled = false,
  further,
}: GranteePickerProps) {
  const [text, setText] = useState("");
  // Trimmed for matching the options built here; the search hook and the field keep the text as
  // typed.
  const search = text.trim();
  const { users, groups, isLoading, hasEarlierResults } = useGranteeSearch(text, {
    includeGroups: true,
    userFilters: { type: null },
  });
  // The order here is the order offered: admins, groups, people, then further options. Those wait
  // while the results are still from an earlier search, as they would be built from people who
  // don't fit the new text. The empty array stands in when there is nothing to add, since false or
  // undefined can't be spread into an array.
  const options = [
    ...adminsGrantOption(search, hasAdminsGrant(permissions)),
    ...groups
      .filter((group) => !hasGroupGrant(permissions, group.id))
      .map((group) => groupGrantOption(group)),
    ...users
      .filter((user) => !hasUserGrant(permissions, user.id) && !excludeUserIds.includes(user.id))
      .map(userGrantOption),
    ...((!hasEarlierResults && further?.optionsFor(search, users)) || []),
  ];

  // Options carry only a string, so the whole group or user is looked up again in the current
  // results. The admins option is tested first and further options come last, so a value that
  // matches a found id never reaches further.onSelect.
  const select = async (value: string) => {
    const group = groups.find(({ id }) => id === value);
    const user = users.find(({ id }) => id === value);
    if (value === ADMINS_OPTION) await onSelect({ grantee_type: "admins" });
    else if (group) await onSelect({ grantee_type: "group", group });
    else if (user) await onSelect({ grantee_type: "user", user });
    else if (value) further?.onSelect(value);
  };

  return (
    <InputAutocomplete
      selectedValue=""
      onSelectedValueChange={(value) => void select(value)}
      searchValue={text}
      onSearchValueChange={setText}
      items={options}
      isLoading={isLoading}
      placeholder="Add people or groups..."
      emptyMessage="No users found"
      clearOnSelect
      disabled={disabled}
    />
  );
}

/*
 * Builds the items that an autocomplete offers for picking whom to share with. People and groups
 * turn into one item each, whatever the search text is. The builders for admins and for the
 * organization match the text themselves and answer a list of one item or none, ready to be spread
 * into a longer list. An item's `value` tells the choice apart: an id, or one of the two
 * constants.
 */
import type { Group, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { countOf } from "@/client/core/format/words";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import type { AutocompleteItem } from "@/client/kit/pickers/input-autocomplete";

/** No id of a person or group looks like these. */
export const ADMINS_OPTION = "__admins__";
export const ORGANIZATION_OPTION = "__organization__";

/** The size of what stands before an option's two lines. */
const OPTION_ICON_CLASS = "size-6";

/**
 * The address is left out where it already serves as the name, so that the two lines never read
 * the same.
 */
export function userGrantOption(user: User): AutocompleteItem {
  const name = userDisplayName(user);
  return {
    value: user.id,
    label: name,
    // A bot's address is only a technical one.
    description: user.type === "bot" || user.email === name ? null : user.email,
    icon: (
      <UserAvatar
        size="lg"
        src={user.profile_picture_url}
        fullName={name}
        fallbackColorKey={user.id}
        alt=""
      />
    ),
  };
}

/**
 * A caller can pass a `value` other than the bare id. A group without a member count is described
 * as having 0.
 */
export function groupGrantOption(group: Group, value = group.id): AutocompleteItem {
  const count = group.member_count ?? 0;
  return {
    value,
    label: group.name,
    description: `Group · ${countOf(count, "member")}`,
    icon: (
      <IconTile round className={OPTION_ICON_CLASS}>
        <GroupIcon icon={group.icon} iconUrl={group.icon_url} className="size-3.5" />
      </IconTile>
    ),
  };
}

/**
 * Matches any part of "admins" in either case: "ADM" and "min" find it, "administrators" doesn't.
 * An empty search finds it too.
 */
export function adminsGrantOption(search: string, isAlreadyChosen: boolean): AutocompleteItem[] {
  if (isAlreadyChosen || !"admins".includes(search.toLowerCase())) return [];
  return [
    {
      value: ADMINS_OPTION,
      label: "Admins",
      description: "Organization admins",
      icon: <IconTile round icon="IconPeopleGear" className={OPTION_ICON_CLASS} />,
    },
  ];
}

interface OrganizationOption {
  readonly search: string;
  readonly alreadyChosen: boolean;
  readonly organizationName: string;
  readonly organizationLogoUrl?: string | null | undefined;
  readonly description?: string;
}

export function organizationGrantOption({
  search,
  alreadyChosen,
  organizationName,
  organizationLogoUrl,
  description,
}: OrganizationOption): AutocompleteItem[] {
  // The words searched differ from the label, so "org" finds the option as well as the
  // organization's name does.
  const words = `everyone in organization ${organizationName}`.toLowerCase();
  if (alreadyChosen || !words.includes(search.toLowerCase())) return [];
  return [
    {
      value: ORGANIZATION_OPTION,
      label: `Everyone in ${organizationName}`,
      description,
      icon: organizationLogoUrl ? (
        <img src={organizationLogoUrl} alt="" className="size-6 rounded-full object-cover" />
      ) : (
        <IconTile round icon="IconBuilding" className={OPTION_ICON_CLASS} />
      ),
    },
  ];
}

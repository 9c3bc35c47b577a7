/*
 * Offers grantees to search for and puts each pick on a staged list as an editor. People, groups
 * and admins go through withSelection, while the organisation and a new e-mail address are further
 * options, told apart by their string value. Both ways give onStage a function of the staged list,
 * so the picker needs no copy of that list to add to it.
 */
import type { CanvasPermission, User } from "@/api/types";
import { isValidEmailAddress } from "@/client/core/format/words";
import { useSession } from "@/client/core/session/session";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { IconTile } from "@/client/kit/basics/icon-tile";
import type { AutocompleteItem } from "@/client/kit/pickers/input-autocomplete";
import { GranteePicker, type GranteeSelection } from "@/client/things/sharing/grants/grantee-picker";
import { ORGANIZATION_OPTION, organizationGrantOption } from "@/client/things/sharing/model/grant-options";
import {
  findOrganizationGrant,
  setAdminsGrant,
  setGroupGrant,
  setInvitationGrant,
  setOrganizationGrant,
  setUserGrant,
} from "@/client/things/sharing/model/grants";

type Permissions = readonly CanvasPermission[];

interface CanvasGranteePickerProps {
  /** Who is there already, picked ones included. */
  readonly permissions: Permissions;
  readonly onStage: (change: (staged: Permissions) => Permissions) => void;
  readonly disabled: boolean;
}

/** Finds people, groups and admins; also offers everybody in the organisation, and to invite an e-mail address. */
export function CanvasGranteePicker({ permissions, onStage, disabled }: CanvasGranteePickerProps) {
  const logo = useSession().user?.organization?.icon_file;
  const organizationName = useOrganizationName();
  // Runs for a search text and the users found for it. Since permissions holds granted and staged
  // entries alike, an organisation that was just picked already counts as chosen.
  const optionsFor = (search: string, users: readonly User[]) => [
    ...organizationGrantOption({
      search,
      alreadyChosen: findOrganizationGrant(permissions) !== undefined,
      organizationName,
      organizationLogoUrl: logo?.signed_url,
    }),
    ...invitationOption(search, permissions, users),
  ];
  const stage = (selection: GranteeSelection) => onStage((staged) => withSelection(staged, selection));
  // The value is either the organisation's marker or the address itself, because invitationOption
  // uses the search text as its value. The address is therefore staged in the case it was typed
  // in.
  const stageFurther = (value: string) =>
    onStage((staged) =>
      value === ORGANIZATION_OPTION
        ? setOrganizationGrant(staged, "editor")
        : setInvitationGrant(staged, value, "editor"),
    );
  return (
    <GranteePicker
      permissions={permissions}
      onSelect={stage}
      disabled={disabled}
      further={{ optionsFor, onSelect: stageFurther }}
    />
  );
}

/** Adds who was picked, as an editor. */
export function withSelection(staged: Permissions, selection: GranteeSelection): Permissions {
  // Once admins and groups have returned, the type leaves only a selection with a user. For a
  // group or a user the whole record goes along, not just the id.
  if (selection.grantee_type === "admins") return setAdminsGrant(staged, "editor");
  if (selection.grantee_type === "group") {
    return setGroupGrant(staged, selection.group.id, "editor", selection.group);
  }
  return setUserGrant(staged, selection.user.id, "editor", selection.user);
}

/** Whoever was found is picked by name. */
function invitationOption(
  search: string,
  permissions: Permissions,
  users: readonly User[],
): AutocompleteItem[] {
  const isKnown = [...permissions, ...users].some(
    ({ email }) => email?.toLowerCase() === search.toLowerCase(),
  );
  // Text that isn't a complete address yields no option, so nothing else can be staged as an
  // invitation.
  if (!isValidEmailAddress(search) || isKnown) return [];
  return [
    {
      value: search,
      label: search,
      description: "Invite by e-mail",
      icon: <IconTile icon="IconPeopleAdd" round className="size-6" />,
    },
  ];
}

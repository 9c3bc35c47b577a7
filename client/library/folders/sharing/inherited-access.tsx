/*
 * Draws the two parts of a share dialog that deal with the folder above: a switch for taking over
 * its access, and a box that lists whom it lets in. Neither keeps state; the values and the change
 * handler come from whoever renders them. The box turns the permissions it gets into fixed entries
 * and hands the same entries to the lists of people, admins and groups, while the organization
 * gets a row of its own.
 */
import { useId } from "react";
import type { CanvasPermission } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Switch } from "@/client/kit/forms/switch";
import { AdminsGrantList, GroupGrantList } from "@/client/things/sharing/grants/grant-lists";
import { GrantRow, GrantRowList } from "@/client/things/sharing/grants/grant-row";
import { ReadOnlyPermissionLevel } from "@/client/things/sharing/grants/permission-level";
import { FOLDER_LEVELS, FolderUserGrantList, SHARE_FOLDER_CATEGORY } from "./folder-user-grant-list";

interface InheritanceSwitchProps {
  readonly parentName: string;
  /**
   * The switch shows this value and holds none itself, so a click moves it once the caller passes
   * the new value back.
   */
  readonly inherits: boolean;
  /** Without it the choice is only read. */
  readonly onChange?: ((inherits: boolean) => void) | undefined;
}

/** Whether whoever gets into the folder above gets into this one, too. */
export function InheritanceSwitch({ parentName, inherits, onChange }: InheritanceSwitchProps) {
  // Ties the label to the switch, so that a click on the text toggles it and the text becomes its
  // accessible name.
  const id = useId();
  return (
    <div className="flex items-center justify-between gap-4">
      <label htmlFor={id} className="min-w-0 font-medium text-sm">
        Inherit permissions from parent folder
        <span className="block font-normal text-secondary-foreground text-xs">
          Whoever has access to {parentName} has the same access to this folder
        </span>
      </label>
      <Switch
        id={id}
        checked={inherits}
        disabled={!onChange}
        onCheckedChange={onChange}
        analyticsId="toggle-inherit-parent-permissions"
        analyticsCategory={SHARE_FOLDER_CATEGORY}
      />
    </div>
  );
}

interface InheritedAccessProps {
  readonly parentName: string;
  /**
   * Entries of the folder above or of this one both fit: their origin and whether they can be
   * changed are overwritten below.
   */
  readonly permissions: readonly CanvasPermission[];
  readonly onNavigateToUserProfile?: (() => void) | undefined;
}

/** Who gets in because the folder above lets them. That can only be changed there. */
export function InheritedAccess({ parentName, permissions, onNavigateToUserProfile }: InheritedAccessProps) {
  const { user } = useSession();
  // One title names both the section and the list in it. With it the section is a region that can
  // be found as "Inherited from" and the parent's name.
  const titleId = useId();
  // Undefined when the organization has no entry, and then its row is left out. An entry without a
  // level is shown as "viewer".
  const organization = permissions.find(({ grantee_type }) => grantee_type === "organization");
  // The box says already that all of them are inherited.
  const entries = permissions.map(
    (entry) => ({ ...entry, inherited: false, source: "direct", mutable: false }) as const,
  );
  // FolderUserGrantList gets no updateUserPermission, which makes it a list that is only read.
  return (
    <section aria-labelledby={titleId} className="rounded-lg bg-elevation-2 px-3 pt-2.5 pb-1">
      <h4 id={titleId} className="truncate text-secondary-foreground text-xs">
        Inherited from {parentName}
      </h4>
      <GrantRowList aria-labelledby={titleId} className="flex flex-col">
        {organization && (
          <GrantRow icon="IconBuilding" name={user?.organization?.name || "Organization"}>
            <ReadOnlyPermissionLevel level={organization.permission_level ?? "viewer"} />
          </GrantRow>
        )}
        <FolderUserGrantList
          folder={{ permissions: entries }}
          onNavigateToUserProfile={onNavigateToUserProfile}
        />
        <AdminsGrantList
          permissions={entries}
          levels={FOLDER_LEVELS.admins}
          analyticsCategory={SHARE_FOLDER_CATEGORY}
        />
        <GroupGrantList
          permissions={entries}
          levels={FOLDER_LEVELS.group}
          analyticsCategory={SHARE_FOLDER_CATEGORY}
        />
      </GrantRowList>
    </section>
  );
}

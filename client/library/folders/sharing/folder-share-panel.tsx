/*
 * Lets owners edit who has access to a folder, and lets others read it. Edits gather in three
 * places until they are saved: drafts for those who are already listed, staged entries for people
 * about to be added, and an override for inheritance. While anybody is staged, the adding panel
 * takes the place of the normal view. Both views save through saveAll, and a successful save
 * clears everything and calls onDone.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import type { CanvasPermission, Folder } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { resourceHref } from "@/client/core/links/resource-links";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { withSelection } from "@/client/things/sharing/dialog/canvas-grantee-picker";
import {
  ShareAddGranteesPanel,
  ShareDialogFooter,
  ShareDialogHeader,
} from "@/client/things/sharing/dialog/share-dialog-parts";
import { GranteePicker } from "@/client/things/sharing/grants/grantee-picker";
import { grantRequestListsDiffer, grantsToRequestBody } from "@/client/things/sharing/model/grant-requests";
import { grantKey, isInheritedGrant } from "@/client/things/sharing/model/grants";
import { useConfirmGrantChange } from "@/client/things/sharing/model/use-confirm-grant-change";
import { usePermissionDrafts } from "@/client/things/sharing/model/use-permission-drafts";
import { strongestEntries } from "@/shared/access/permission-level";
import { env } from "@/shared/env/page-env";
import { FolderGrantRows, FolderOrganizationSelect } from "./folder-access";
import { SHARE_FOLDER_CATEGORY } from "./folder-user-grant-list";
import { InheritanceSwitch, InheritedAccess } from "./inherited-access";
import { useSaveFolderPermissions } from "./save-folder-permissions";
import { useFolderShareSummary } from "./use-folder-share-summary";

/**
 * One shared list, so that the fallback keeps the same reference from render to render.
 */
const NOBODY: readonly CanvasPermission[] = [];

interface FolderSharePanelProps {
  readonly folder: Folder;
  readonly title: string;
  /** Runs after a save, and when there is nothing to save. */
  readonly onDone: () => void;
  readonly onNavigateToUserProfile?: () => void;
}

/** Who has access to a folder, inside a dialog. Nothing changes for anybody before it is saved. */
export function FolderSharePanel({ folder, title, onDone, onNavigateToUserProfile }: FolderSharePanelProps) {
  const given = folder.permissions ?? NOBODY;
  const inheritedBefore = folder.inherit_parent_permissions === true;
  const { isOwner } = useFolderShareSummary(folder);
  const save = useSaveFolderPermissions(folder.id);
  const drafts = usePermissionDrafts(given, { locked: save.isPending });
  // Null means that the saved setting holds; a boolean is a choice not saved yet.
  const [override, setOverride] = useState<boolean | null>(null);
  const parent = useParentFolder(folder);

  const { permissions, stagedPermissions: staged } = drafts;
  // Without a parent the choice is ignored. Otherwise it wins over the saved setting, even when it
  // is false, which is why `??` is used and not `||`.
  const inherits = parent ? (override ?? inheritedBefore) : inheritedBefore;
  const inheritanceChanged = inherits !== inheritedBefore;
  // Both lists are compared in the form in which they would be sent, so a difference that doesn't
  // reach the request doesn't count as a change.
  const hasChanges =
    inheritanceChanged ||
    grantRequestListsDiffer(grantsToRequestBody(given), grantsToRequestBody(permissions));
  const own = permissions.filter((entry) => !isInheritedGrant(entry));
  // Before the first save with it, the list of the folder above shows what that will bring.
  const aboveList = inheritedBefore
    ? permissions.filter(isInheritedGrant)
    : parent && strongestEntries(parent.permissions.map(inherited), grantKey);
  // Empty without a parent or with inheritance off, which hides the inherited section. If a folder
  // that inherited is switched off, its inherited entries are still in `permissions`, but neither
  // `above` nor `own` shows them any more.
  const above = (parent && inherits && aboveList) || NOBODY;
  // Used to drop the organisation select when the folder above already lets the organisation in,
  // unless this folder has an organisation entry of its own to show.
  const isOrganizationAbove = above.some(isOfOrganization);

  const { user } = useSession();
  const confirmLoss = useConfirmGrantChange(entityLabels.folder);
  const changeInheritance = async (next: boolean) => {
    // The viewer's own entries. The length has to be checked as well, because `every` is true for
    // an empty list and would ask people who have no entry of their own.
    const mine = permissions.filter(({ grantee_user }) => user && grantee_user?.id === user.id);
    // Whoever is in through the folder above alone shuts the door on themselves.
    const isLoss = !next && mine.length > 0 && mine.every(isInheritedGrant);
    if (isLoss && user && !(await confirmLoss(user.id, "owner", null))) return;
    // Going back to the saved setting clears the choice. With inheritance saved as on, switching
    // off stores false, and switching on again stores null, so nothing is left to save.
    setOverride(next === inheritedBefore ? null : next);
  };
  // Serves three cases: discarding, closing without changes, and tidying up after a save. Each of
  // them ends with onDone.
  const discardAll = () => {
    drafts.discardAll();
    setOverride(null);
    onDone();
  };
  // Inheritance is sent only if it changed; undefined stands for leaving it alone. Since only
  // success discards, a failed save keeps the drafts for another try.
  const saveAll = () =>
    save.mutate(
      { applyTo: drafts.applyTo, inherits: inheritanceChanged ? inherits : undefined },
      { onSuccess: discardAll },
    );
  // A refused write ends as false after a toast, not as a rejection, so the result tells whether
  // the link was copied.
  const copyLink = () =>
    navigator.clipboard
      .writeText(resourceHref({ kind: "folder", id: folder.id }, env.KORVEL_WEB_BASE_URL))
      .then(
        () => true,
        (error) => {
          showErrorToast(error, "The link could not be copied");
          return false;
        },
      );
  // Undefined turns the rows and the organisation select read-only for everybody but owners.
  const updateDraft = isOwner ? drafts.updateDraft : undefined;

  // The whole panel is inert during a save, so that nothing can be edited or sent twice meanwhile.
  // The footer's done button saves if there are changes and otherwise just closes.
  return (
    <div inert={save.isPending} className="flex min-w-0 flex-col gap-4">
      <ShareDialogHeader
        title={title}
        description={isOwner ? undefined : "Only owners can change who has access"}
        onBack={staged.length > 0 ? drafts.discardStaged : undefined}
        analyticsCategory={SHARE_FOLDER_CATEGORY}
      />
      {isOwner && (
        <GranteePicker
          permissions={[...permissions, ...staged]}
          onSelect={(selection) => drafts.updateStaged((list) => withSelection(list, selection))}
        />
      )}
      {staged.length > 0 ? (
        <ShareAddGranteesPanel
          showNotify={false}
          notify={false}
          onNotifyChange={() => {}}
          isSaving={save.isPending}
          onDiscard={drafts.discardStaged}
          onShare={saveAll}
          analyticsCategory={SHARE_FOLDER_CATEGORY}
        >
          <FolderGrantRows
            label="People to add"
            permissions={staged}
            onChange={(_, change) => drafts.updateStaged(change)}
          />
        </ShareAddGranteesPanel>
      ) : (
        <>
          <h3 className="font-medium text-sm">Who has access</h3>
          {parent && (
            <InheritanceSwitch
              parentName={parent.name}
              inherits={inherits}
              onChange={isOwner ? (next) => void changeInheritance(next) : undefined}
            />
          )}
          {above.length > 0 && parent && (
            <InheritedAccess
              parentName={parent.name}
              permissions={above}
              onNavigateToUserProfile={onNavigateToUserProfile}
            />
          )}
          <div className="flex flex-col">
            {(!isOrganizationAbove || own.some(isOfOrganization)) && (
              <FolderOrganizationSelect permissions={own} onChange={updateDraft} />
            )}
            <FolderGrantRows
              label="Who has access"
              permissions={own}
              onChange={updateDraft}
              onNavigateToUserProfile={onNavigateToUserProfile}
            />
          </div>
          <ShareDialogFooter
            onCopyLink={copyLink}
            copyLinkAnalyticsId="share-folder-copy-link"
            hasChanges={hasChanges}
            isSaving={save.isPending}
            onDiscard={discardAll}
            onDone={hasChanges ? saveAll : discardAll}
            analyticsCategory={SHARE_FOLDER_CATEGORY}
          />
        </>
      )}
    </div>
  );
}

/** The folder above, where there is one. It may be closed to whoever looks at this one. */
function useParentFolder({ parent_id: id }: Folder) {
  // Without a parent the query is disabled, so the empty id is never requested. When the parent
  // changes, the previous answer stays in place until the new one is there.
  const { data } = useApiQuery(
    "get",
    "/folders/{folder_id}",
    { params: { path: { folder_id: id ?? "" } } },
    { enabled: Boolean(id), placeholderData: keepPreviousData },
  );
  if (!id) return undefined;
  // A parent that is still loading or can't be read still counts as one, with a general name and
  // nobody listed. The inheritance switch therefore shows in that case, too.
  return { name: data?.data.name || "parent folder", permissions: data?.data.permissions ?? NOBODY };
}

function isOfOrganization({ grantee_type }: CanvasPermission): boolean {
  return grantee_type === "organization";
}

/**
 * Marks a parent's entry the way it would arrive through inheritance, for the preview before the
 * first save. It returns a copy, so the parent's cached answer isn't changed.
 */
function inherited(entry: CanvasPermission): CanvasPermission {
  return { ...entry, inherited: true, source: "inherited", mutable: false };
}

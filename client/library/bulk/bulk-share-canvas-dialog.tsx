/*
 * Collects people, groups and an organisation-wide choice in a draft, then applies them to all
 * selected canvases that the user may share. The outer component owns the sharing hook, since a
 * running save must also block closing; the content owns the draft. Picks go from the picker into
 * the staged list, where their levels can be changed, and are sent together with the organisation
 * choice. Canvases that can't be shared are left out of the request and listed as skipped.
 */
import { useRef, useState } from "react";
import type { Canvas, CanvasPermission } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Dialog, DialogContent } from "@/client/kit/overlays/dialog";
import { ShareAddGranteesPanel, ShareDialogHeader } from "@/client/things/sharing/dialog/share-dialog-parts";
import { GranteePicker, type GranteeSelection } from "@/client/things/sharing/grants/grantee-picker";
import { setAdminsGrant, setGroupGrant, setUserGrant } from "@/client/things/sharing/model/grants";
import { usePermissionDrafts } from "@/client/things/sharing/model/use-permission-drafts";
import { BulkOrganizationAccess } from "./bulk-organization-access";
import { BulkStagedGrants } from "./bulk-staged-grants";
import type { OrganizationChoice } from "./merge-bulk-share-grants";
import { canvasNoun } from "./selection-texts";
import { SkippedCanvases } from "./skipped-canvases";
import { useShareCanvases } from "./use-share-canvases";

const BULK_SHARE_CATEGORY = "bulk-share-canvas-dialog";

/**
 * The draft starts empty instead of from the canvases' own grants, which can differ from one to
 * the next. Being defined once, it is the same array on every render.
 */
const NOBODY: readonly CanvasPermission[] = [];

interface BulkShareCanvasDialogProps {
  readonly rows: readonly Canvas[];
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Gives people access to all selected canvases at once. */
export function BulkShareCanvasDialog({ rows, open, onOpenChange }: BulkShareCanvasDialogProps) {
  const { share, isSharing } = useShareCanvases();
  const popup = useRef<HTMLDivElement>(null);
  return (
    // A press beside the dialog would lose who was picked.
    <Dialog open={open} onOpenChange={(next) => !isSharing && onOpenChange(next)} disablePointerDismissal>
      {/* In the field the focus would open its suggestions over everything else. */}
      <DialogContent ref={popup} initialFocus={popup} className="sm:max-w-120" showCloseButton={false}>
        <ShareContent rows={rows} share={share} isSharing={isSharing} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}

/**
 * The share function and its running flag keep the types of the hook, so a change there shows up
 * here when types are checked.
 */
interface ShareContentProps extends ReturnType<typeof useShareCanvases> {
  readonly rows: readonly Canvas[];
  readonly onClose: () => void;
}

function ShareContent({ rows, share, isSharing, onClose }: ShareContentProps) {
  const { user } = useSession();
  const drafts = usePermissionDrafts(NOBODY, { locked: isSharing });
  const [notify, setNotify] = useState(true);
  // Starts undefined, which leaves the organisation's access to each canvas as it is. Null is
  // different: it takes that access away, and it is enough on its own to enable sharing.
  const [organizationChoice, setOrganizationChoice] = useState<OrganizationChoice>();
  // Title, organisation select and request all use this list, so they agree on which canvases are
  // meant.
  const shareable = rows.filter(canShare);
  const { stagedPermissions: staged } = drafts;
  // Groups and admins don't count: the notify option appears only once a single person is staged.
  const hasPeople = staged.some(({ grantee_type }) => grantee_type === "user");

  const shareAll = async () => {
    // The notify box starts ticked and keeps its value while hidden. Without the check for people,
    // a draft with only a group would ask for notifications that the user never saw offered.
    const access = { staged, organizationChoice, notify: hasPeople && notify };
    // Closes only on a truthy result. Otherwise the dialog stays open with the picks still in it.
    if (await share(shareable, access)) onClose();
  };

  return (
    <div inert={isSharing} className="flex min-w-0 flex-col gap-4">
      <ShareDialogHeader title={titleOf(rows, shareable)} analyticsCategory={BULK_SHARE_CATEGORY} />
      <GranteePicker
        permissions={staged}
        excludeUserIds={user ? [user.id] : []}
        disabled={isSharing || shareable.length === 0}
        onSelect={(selection) => drafts.updateStaged((list) => withSelection(list, selection))}
      />
      <ShareAddGranteesPanel
        showNotify={hasPeople}
        notify={notify}
        onNotifyChange={setNotify}
        isSaving={isSharing}
        canShare={shareable.length > 0 && (staged.length > 0 || organizationChoice !== undefined)}
        onDiscard={onClose}
        onShare={() => void shareAll()}
        analyticsCategory={BULK_SHARE_CATEGORY}
      >
        {shareable.length > 0 && (
          <BulkOrganizationAccess
            canvases={shareable}
            choice={organizationChoice}
            onChoiceChange={(choice) => !isSharing && setOrganizationChoice(choice)}
          />
        )}
        <BulkStagedGrants staged={staged} onChange={drafts.updateStaged} />
        <SkippedCanvases canvases={rows.filter((row) => !canShare(row))} />
      </ShareAddGranteesPanel>
    </div>
  );
}

/** Only owners change who has access. */
function canShare({ permissions, current_permission_level }: Canvas): boolean {
  // An owned canvas without a known access list is refused too, while an empty list is fine.
  return permissions !== undefined && current_permission_level === "owner";
}

/**
 * With three selected, two shareable ones give "Share 2 of 3 canvases", a single one gives its
 * title, and none gives "Share 0 of 3 canvases". The noun follows the whole selection, not the
 * shareable part.
 */
function titleOf(rows: readonly Canvas[], shareable: readonly Canvas[]): string {
  const [first] = shareable;
  if (first && shareable.length === 1) return `Share "${first.title || canvasNoun(1)}"`;
  const count = shareable.length < rows.length ? `${shareable.length} of ${rows.length}` : rows.length;
  return `Share ${count} ${canvasNoun(rows.length)}`;
}

/**
 * Everybody picked starts as editor, and the level can then be changed in the staged list. Each
 * kind of grantee has its own setter because admins have no id, unlike groups and people.
 */
function withSelection(staged: readonly CanvasPermission[], selection: GranteeSelection): CanvasPermission[] {
  switch (selection.grantee_type) {
    case "admins":
      return setAdminsGrant(staged, "editor");
    case "group":
      return setGroupGrant(staged, selection.group.id, "editor", selection.group);
    case "user":
      return setUserGrant(staged, selection.user.id, "editor", selection.user);
  }
}

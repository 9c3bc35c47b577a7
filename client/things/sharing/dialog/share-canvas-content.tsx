/*
 * Keeps what is changed in the share dialog until it is saved: drafts of the given permissions,
 * grantees staged to be added, and addresses whose invitation was asked for. While somebody is
 * staged, the panel for adding takes the place of the access list and footer. Both views save
 * through saveAll, which passes the drafts' applyTo to one mutation and closes the dialog on
 * success.
 */
import { useEffect, useState } from "react";
import type { Canvas, CanvasPermission } from "@/api/types";
import { copyCanvasShareLink } from "@/client/core/canvas/copy-canvas";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { grantRequestListsDiffer } from "@/client/things/sharing/model/grant-requests";
import { grantsToCanvasShareBody } from "@/client/things/sharing/model/grants-to-canvas-share-body";
import { useSaveCanvasPermissions } from "@/client/things/sharing/model/save-canvas-permissions";
import { usePermissionDrafts } from "@/client/things/sharing/model/use-permission-drafts";
import { SkillAdminControls } from "@/client/things/skill/skill-admin-controls";
import { CanvasAccess } from "./canvas-access";
import { CanvasGranteePicker } from "./canvas-grantee-picker";
import { SHARE_CATEGORY } from "./canvas-levels";
import { ShareAddGranteesPanel, ShareDialogFooter, ShareDialogHeader } from "./share-dialog-parts";
import { StagedGrantRows } from "./staged-grant-rows";

/**
 * A single array for every canvas without permissions, so that given stays the same reference from
 * one render to the next.
 */
const NOBODY: readonly CanvasPermission[] = [];

export interface ShareCanvasContentProps {
  readonly canvas: Canvas;
  /** Closes the dialog. */
  readonly onDone: () => void;
  /** Leads back to where the dialog came from. */
  readonly onBack?: () => void;
  readonly onNavigateToUserProfile: () => void;
  /**
   * Hears true while closing would lose something, and false when nothing is left to lose or the
   * content unmounts.
   */
  readonly onUnsavedChangesChange: (hasUnsavedChanges: boolean) => void;
}

/** Who has access to a canvas. Nothing changes for anybody before it is saved. */
export function ShareCanvasContent({
  canvas,
  onDone,
  onBack,
  onNavigateToUserProfile,
  onUnsavedChangesChange,
}: ShareCanvasContentProps) {
  const given = canvas.permissions ?? NOBODY;
  const isAdmin = useIsOrgAdmin();
  // Decides on the picker and on the organisation and public rows. Being an admin of the
  // organisation doesn't replace it; that flag only goes to the controls for skills.
  const isOwner = canvas.current_permission_level === "owner";
  const save = useSaveCanvasPermissions(canvas.id);
  // Locked for as long as a save is pending. After a failure the drafts are still there and can be
  // saved again.
  const drafts = usePermissionDrafts(given, { locked: save.isPending });
  const [queuedEmails, setQueuedEmails] = useState<readonly string[]>([]);
  const [notify, setNotify] = useState(true);
  const { permissions, stagedPermissions: staged } = drafts;

  // Chooses the view and what Back does: with somebody staged it discards them and returns to the
  // list, with other changes alone it isn't offered, and otherwise it is onBack.
  const hasStaged = staged.length > 0;
  // Queued addresses are checked apart, because they change no permission and the comparison would
  // miss them. Comparing the request bodies, not the lists, leaves out differences that would not
  // be sent.
  const hasChanges =
    queuedEmails.length > 0 ||
    grantRequestListsDiffer(grantsToCanvasShareBody(given), grantsToCanvasShareBody(permissions));
  // Staged grantees count here but not in hasChanges, which drives the footer: they have their own
  // buttons to share or discard.
  const hasUnsavedChanges = hasChanges || hasStaged;
  useEffect(() => {
    onUnsavedChangesChange(hasUnsavedChanges);
    // Without this the parent would go on believing in unsaved changes after the content has gone.
    return () => onUnsavedChangesChange(false);
  }, [hasUnsavedChanges, onUnsavedChangesChange]);

  // Whoever goes back loses nothing: changes are saved or discarded first.
  const goBack = hasStaged ? drafts.discardStaged : hasChanges ? undefined : onBack;
  // Both have to be emptied: an address left in the queue would still count as a change and be
  // mailed with the next save.
  const discardAll = () => {
    drafts.discardAll();
    setQueuedEmails([]);
  };
  const saveAll = () => {
    // With notify off, staged addresses get no invitation, but queued ones still do, since each
    // was asked for by its own button.
    const added = notify ? staged.map(({ email }) => email) : [];
    // The notify state starts out true, so it only counts together with somebody staged. Saving
    // nothing but a changed level sends it as false.
    save.mutate(
      {
        applyTo: drafts.applyTo,
        notify: hasStaged && notify,
        sendsInvitation: (email) => queuedEmails.includes(email) || added.includes(email),
      },
      // What was changed goes with the dialog, which doesn't turn into another view while it fades.
      { onSuccess: onDone },
    );
  };
  // A failure ends in a toast and false, so the footer gets a plain result and no rejection to
  // handle.
  const copyLink = () =>
    copyCanvasShareLink(canvas).then(
      () => true,
      (error) => {
        showErrorToast(error, "The link could not be copied");
        return false;
      },
    );

  // The picker sees granted and staged entries together, to know who is already there.
  // CanvasAccess gets a copy of the canvas with the drafts in it, while SkillAdminControls gets
  // the canvas as loaded and is told separately that changes are unsaved.
  return (
    <>
      <ShareDialogHeader
        description={isOwner ? undefined : "Only owners can change who has access"}
        onBack={save.isPending ? undefined : goBack}
      />
      {isOwner && (
        <CanvasGranteePicker
          permissions={[...permissions, ...staged]}
          onStage={drafts.updateStaged}
          disabled={save.isPending}
        />
      )}
      {hasStaged ? (
        <ShareAddGranteesPanel
          showNotify={staged.some(isAddressed)}
          notify={notify}
          onNotifyChange={setNotify}
          isSaving={save.isPending}
          onDiscard={drafts.discardStaged}
          onShare={saveAll}
        >
          <StagedGrantRows permissions={staged} notify={notify} onChange={drafts.updateStaged} />
        </ShareAddGranteesPanel>
      ) : (
        <>
          <CanvasAccess
            canvas={{ ...canvas, permissions: [...permissions] }}
            canManage={isOwner}
            updateDraft={drafts.updateDraft}
            queuedEmails={queuedEmails}
            onQueueEmail={(email) => setQueuedEmails([...queuedEmails, email])}
            onNavigateToUserProfile={onNavigateToUserProfile}
          />
          {canvas.canvas_type === "skill" && (
            <SkillAdminControls
              canvas={canvas}
              userIsAdmin={isAdmin}
              hasUnsavedAccessChanges={hasUnsavedChanges}
            />
          )}
          <ShareDialogFooter
            onCopyLink={copyLink}
            copyLinkAnalyticsId="share-canvas-copy-link"
            hasChanges={hasChanges}
            isSaving={save.isPending}
            onDiscard={discardAll}
            onDone={hasChanges ? saveAll : onDone}
            analyticsCategory={SHARE_CATEGORY}
          />
        </>
      )}
    </>
  );
}

/** Somebody can be told. For everybody in the organisation that would be noise. */
function isAddressed({ grantee_type }: CanvasPermission): boolean {
  // One such entry among the staged is enough to show the choice to notify; admins or the
  // organisation alone don't bring it up.
  return grantee_type === "user" || grantee_type === "group" || grantee_type === "pending_invitation";
}

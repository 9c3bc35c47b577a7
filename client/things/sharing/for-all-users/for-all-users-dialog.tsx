/*
 * Asks an admin to confirm that a skill is installed for everybody, or no longer is, and shows who
 * has access to it. One popup switches between the question and the skill's sharing settings,
 * where access can be changed before answering. Both views get the same canvas: the queried one,
 * or the skill that was passed in until that arrives. Confirming sends the change and closes the
 * dialog, while a failure shows a toast and leaves the question open.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import type { Canvas } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { ShareCanvasContent } from "@/client/things/sharing/dialog/share-canvas-content";
import { useUnsavedChangesGuard } from "@/client/things/sharing/dialog/use-unsaved-changes-guard";
import { setSkillForceInstall } from "@/client/things/skill/change-skills";
import { SkillAccessSummary } from "./skill-access-summary";

/**
 * The type of kind comes from these keys, and "as const" keeps each variant a literal instead of
 * any string. A further kind would also need a look at confirm, which treats everything but
 * "install" as an uninstall.
 */
const QUESTIONS = {
  install: {
    title: "Install for all users?",
    description:
      "Users with access to this skill will automatically get it installed. To include additional users, adjust this skill's sharing settings first.",
    confirmLabel: "Install",
    variant: "primary",
    sharingId: "open-skill-sharing-settings",
    cancelId: "cancel-force-install-skill",
    confirmId: "confirm-force-install-skill",
  },
  uninstall: {
    title: "Uninstall for all users?",
    description:
      "To uninstall the skill for a subset of users, adjust this skill's sharing settings instead.",
    confirmLabel: "Uninstall",
    variant: "destructive",
    sharingId: "open-skill-sharing-settings-before-uninstall",
    cancelId: "cancel-force-uninstall-skill",
    confirmId: "confirm-force-uninstall-skill",
  },
} as const;

interface ForAllUsersDialogProps {
  readonly skill: Canvas;
  readonly kind: keyof typeof QUESTIONS;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Shows an admin whom it concerns before a skill is installed for everybody, or no longer is. */
export function ForAllUsersDialog({ skill, kind, open, onOpenChange }: ForAllUsersDialogProps) {
  const popup = useRef<HTMLDivElement>(null);
  // Begins with the question. The state lives as long as the component is mounted, so whoever
  // reopens the dialog needs a new key to begin there again.
  const [isSharing, setIsSharing] = useState(false);
  // Only the sharing settings report unsaved changes to it; the question has nothing to save.
  const guard = useUnsavedChangesGuard(onOpenChange);
  // What a list knew of the skill says little of who has access by now.
  const { data } = useQuery({ ...canvasQueryOptions(skill.id), refetchOnMount: "always" });
  // The skill also stands in when the fetch fails, so the question can be asked either way.
  const canvas = data?.data ?? skill;
  // Serves as both onDone and onBack: finishing in the sharing settings leads back to the question
  // instead of closing the dialog. Going to a user's profile does close it, and past the guard.
  const showQuestion = () => setIsSharing(false);
  return (
    <Dialog open={open} onOpenChange={guard.onOpenChange} disablePointerDismissal>
      <DialogContent ref={popup} initialFocus={popup} showCloseButton={!isSharing} className="sm:max-w-120">
        {isSharing ? (
          <ShareCanvasContent
            canvas={canvas}
            onDone={showQuestion}
            onBack={showQuestion}
            onNavigateToUserProfile={() => onOpenChange(false)}
            onUnsavedChangesChange={guard.setHasUnsavedChanges}
          />
        ) : (
          <Question
            canvas={canvas}
            kind={kind}
            onShowSharing={() => setIsSharing(true)}
            onClose={() => onOpenChange(false)}
          />
        )}
      </DialogContent>
    </Dialog>
  );
}

interface QuestionProps extends Pick<ForAllUsersDialogProps, "kind"> {
  readonly canvas: Canvas;
  readonly onShowSharing: () => void;
  readonly onClose: () => void;
}

function Question({ canvas, kind, onShowSharing, onClose }: QuestionProps) {
  const queryClient = useQueryClient();
  // Disables the confirming button and the way to the sharing settings while the request runs.
  // Cancel stays usable, but only closes the dialog: a request that was sent goes on.
  const [isRunning, setIsRunning] = useState(false);
  const question = QUESTIONS[kind];
  const confirm = async () => {
    setIsRunning(true);
    try {
      // Awaited before closing, so that a failure skips onClose and the admin can try again. The
      // flag is true for "install" and false for "uninstall".
      await setSkillForceInstall(queryClient, canvas.id, kind === "install");
      onClose();
    } catch (error) {
      showErrorToast(error);
    } finally {
      // Needed after a failure, to free the buttons for another try. It also runs after a success,
      // once onClose was called.
      setIsRunning(false);
    }
  };
  return (
    <>
      <DialogHeader>
        <DialogTitle>{question.title}</DialogTitle>
        <DialogDescription>{question.description}</DialogDescription>
      </DialogHeader>
      <SkillAccessSummary permissions={canvas.permissions ?? []} />
      <DialogFooter>
        <Button
          variant="ghost"
          size="sm"
          disabled={isRunning}
          analyticsId={question.sharingId}
          analyticsCategory="skills"
          onClick={onShowSharing}
          className="sm:mr-auto"
        >
          Sharing settings
        </Button>
        <Button
          variant="outline"
          size="sm"
          analyticsId={question.cancelId}
          analyticsCategory="skills"
          onClick={onClose}
        >
          Cancel
        </Button>
        <Button
          variant={question.variant}
          size="sm"
          disabled={isRunning}
          analyticsId={question.confirmId}
          analyticsCategory="skills"
          onClick={() => void confirm()}
        >
          {question.confirmLabel}
        </Button>
      </DialogFooter>
    </>
  );
}

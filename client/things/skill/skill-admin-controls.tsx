/*
 * Shows admins a section that switches the installation of one skill for all users on or off. The
 * hook settles whether there is anything to show by supplying its function or not, and the canvas
 * passed in settles which way the button goes. A click sends the opposite of the current state,
 * and the button stays disabled until the request and the refresh of the skill lists have ended.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { Separator } from "@/client/kit/basics/separator";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { useSkillBulkActions } from "./use-skill-bulk-actions";

interface SkillAdminControlsProps {
  readonly canvas: Canvas;
  readonly userIsAdmin?: boolean;
  /** Who is about to gain or lose access isn't settled yet. */
  readonly hasUnsavedAccessChanges: boolean;
}

/** Where a skill is shared, admins install it for everybody who can open it. */
export function SkillAdminControls({
  canvas,
  userIsAdmin = false,
  hasUnsavedAccessChanges,
}: SkillAdminControlsProps) {
  const { setSkillForceInstall } = useSkillBulkActions({ userIsAdmin });
  const [isSaving, setIsSaving] = useState(false);
  // Undefined for anybody who isn't an admin. The hooks stand above this return because React
  // needs them called in the same order on every render.
  if (!setSkillForceInstall) return null;
  const isForced = canvas.force_installed === true;
  const change = async () => {
    setIsSaving(true);
    try {
      await setSkillForceInstall(canvas.id, !isForced);
    } catch (error) {
      // The action rejects when the service refuses, without telling the user, so the toast has to
      // come from here.
      showErrorToast(error);
    } finally {
      setIsSaving(false);
    }
  };
  return (
    <section aria-label="Admin controls" className="flex flex-col gap-3">
      <Separator />
      <h3 className="font-medium text-secondary-foreground text-xs">Admin controls</h3>
      <div className="flex items-center gap-3">
        <Icon name={isForced ? "IconCheckmark2" : "IconShield"} className="shrink-0 text-icon-stroke" />
        <div className="min-w-0 flex-1">
          <p className="font-medium text-sm">{isForced ? "Installed" : "Install"} for all users</p>
          <p className="text-secondary-foreground text-xs">{explain(isForced, hasUnsavedAccessChanges)}</p>
        </div>
        <Button
          variant={isForced ? "outline" : "primary"}
          size="sm"
          disabled={isSaving || hasUnsavedAccessChanges}
          analyticsId={isForced ? "skill-force-uninstall" : "skill-force-install"}
          analyticsCategory="share-canvas-dialog"
          onClick={() => void change()}
        >
          {isForced ? "Remove" : "Install"}
        </Button>
      </div>
    </section>
  );
}

function explain(isForced: boolean, hasUnsavedAccessChanges: boolean): string {
  // Comes first because it explains why the button is disabled, whichever state the skill is in.
  if (hasUnsavedAccessChanges) return "Save your sharing changes first";
  return isForced
    ? "Automatically installed for everyone who can access this skill"
    : "Automatically install this skill for everyone who can access it";
}

/*
 * Asks for confirmation before a sync overwrites a skill, and names the source, as a link where
 * there is a usable one. It keeps no state of its own: the caller owns `open`, and the Cancel
 * button only reports the wish to close. Confirming doesn't close it either, so it can stay up
 * while the sync runs and remain for another try if that fails.
 */
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { GithubMark } from "@/client/skills/cards/github-mark";
import { skillSourceName } from "@/client/things/skill/skill-source";

interface SkillSyncDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly skillTitle: string;
  /**
   * May be missing, as the caller reads it from a status that need not have arrived.
   */
  readonly sourceType: string | null | undefined;
  readonly sourceUrl: string | null | undefined;
  /**
   * Disables both buttons of the footer and changes the label of the second.
   */
  readonly isSyncing: boolean;
  /**
   * Starts the sync. Closing the dialog afterwards is up to the caller.
   */
  readonly onConfirm: () => void;
}

/** Asks before a skill is replaced by the latest version of its source. */
export function SkillSyncDialog({
  open,
  onOpenChange,
  skillTitle,
  sourceType,
  sourceUrl,
  isSyncing,
  onConfirm,
}: SkillSyncDialogProps) {
  const sourceName = skillSourceName(sourceType);
  // A missing or empty address is never checked. That case and a checked link without `href` end
  // the same way below: the source's name stands as plain text.
  const link = sourceUrl ? checkedLink(sourceUrl) : undefined;
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle className="wrap-anywhere pr-6">
            Sync “{skillTitle}” from {sourceName}?
          </DialogTitle>
          <DialogDescription>
            This replaces the skill’s content and files with the latest version from{" "}
            {link?.href ? (
              <ExternalLink
                {...link}
                analyticsId="skill-sync-confirm-source"
                analyticsCategory="skills"
                className="gap-1 align-bottom text-sm"
              >
                {sourceType === "github_repo_folder" && <GithubMark />}
                {sourceName}
              </ExternalLink>
            ) : (
              sourceName
            )}
            . Any local changes to this skill, including activation settings, will be overwritten.
          </DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button
            variant="ghost"
            size="sm"
            disabled={isSyncing}
            analyticsId="skill-sync-cancel"
            analyticsCategory="skills"
            onClick={() => onOpenChange(false)}
          >
            Cancel
          </Button>
          <Button
            size="sm"
            disabled={isSyncing}
            analyticsId="skill-sync-confirm"
            analyticsCategory="skills"
            onClick={onConfirm}
          >
            {isSyncing ? "Syncing…" : "Sync now"}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

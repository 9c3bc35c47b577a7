/*
 * Asks for a confirmation before the chat tool is skipped, and lists what it would bring. The
 * dialog keeps no state: its owner holds open and decides what confirming does. If a connection
 * turns up while it is open, the confirm button changes from a destructive "Yes, skip" to a
 * primary "Continue", with an analytics id to match, but calls the same onConfirm.
 */
import type { ReactNode } from "react";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import type { IconName } from "@/client/kit/icons/registry";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";

interface SkipChatPlatformDialogProps {
  readonly open: boolean;
  /**
   * Called with false by Cancel, and handed to the dialog for its own ways of closing, such as
   * Escape.
   */
  readonly onOpenChange: (open: boolean) => void;
  /** Has come about while the dialog stood open. */
  readonly hasChatConnection: boolean;
  /**
   * The confirm button calls just this and not onOpenChange, so the owner has to close the dialog
   * itself.
   */
  readonly onConfirm: () => void;
}

/** Says what somebody goes without who doesn't connect the team's chat tool. */
export function SkipChatPlatformDialog({
  open,
  onOpenChange,
  hasChatConnection,
  onConfirm,
}: SkipChatPlatformDialogProps) {
  // Whether it shows follows from open alone; a owner that ignores onOpenChange would keep it
  // standing.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>Continue without a chat tool?</DialogTitle>
          <DialogDescription>
            Connecting Slack or Teams unlocks Korvel's most-used features.
          </DialogDescription>
        </DialogHeader>
        <ul className="grid gap-4 py-1">
          <Feature icon="IconHash" title="@Korvel in any channel">
            your team can summon Korvel mid-thread without switching apps.
          </Feature>
          <Feature icon="IconThunder" title="Reaction-triggered automations">
            Files ticket requests, summarizes threads, and closes action items. Magic moment that sells the
            rest.
          </Feature>
          <Feature icon="IconMagnifyingGlass" title="Cross-system answers">
            "what did we decide about X?" pulls from your tools (Github, Linear, Notion, Calendar, etc.)
            together, and answers questions in your workspace.
          </Feature>
          <Feature icon="IconPaperPlane" title="Push to the right channel">
            meeting recaps, PR alerts, customer signals delivered where work happens, not buried in a doc.
          </Feature>
          <Feature icon="IconBubbles" title="Shared AI using the same context">
            everyone in the thread can ask, build on, and act on the same response together
          </Feature>
        </ul>
        <DialogFooter>
          <Button
            variant="outline"
            size="sm"
            onClick={() => onOpenChange(false)}
            analyticsId="onboarding-chat-platform-skip-dialog-cancel"
            analyticsCategory="onboarding"
          >
            Cancel
          </Button>
          <Button
            variant={hasChatConnection ? "primary" : "destructive"}
            size="sm"
            onClick={onConfirm}
            analyticsId={`onboarding-chat-platform-skip-dialog-${hasChatConnection ? "continue" : "skip"}`}
            analyticsCategory="onboarding"
          >
            {hasChatConnection ? "Continue" : "Yes, skip"}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

interface FeatureProps {
  /**
   * Limited to names in the icon registry, so a misspelt one fails at type checking.
   */
  readonly icon: IconName;
  readonly title: string;
  readonly children: ReactNode;
}

/**
 * Renders a list item and therefore belongs inside the dialog's ul. The title and the text are
 * separate paragraphs, so the text doesn't have to repeat the title.
 */
function Feature({ icon, title, children }: FeatureProps) {
  return (
    <li className="flex gap-3">
      <IconTile icon={icon} />
      <div className="min-w-0 text-sm">
        <p className="font-medium">{title}</p>
        <p className="text-secondary-foreground">{children}</p>
      </div>
    </li>
  );
}

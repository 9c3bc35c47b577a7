/*
 * Shows a faded, cut-off preview of an automation's instructions in a card, with a button that
 * opens the full text in a dialog. Preview and dialog render the same Instructions component, so
 * the empty case and the read-only editor look after themselves in both. Whether the canvas has a
 * source template decides the note on the card, the dialog's description and whether an edit link
 * is offered.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { InstalledInstructionsNote } from "@/client/automations/shared/installed-instructions-note";
import { entityLabels } from "@/client/core/format/nouns";
import { ReadOnlyInstructionsEditor } from "@/client/editor/canvas-editor/read-only-instructions-editor";
import { AppLink } from "@/client/kit/basics/app-link";
import { Card } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";

interface InstructionsProps {
  /** As markdown, without white space around it. */
  readonly instructions: string;
  readonly canvas: Canvas;
}

/** The beginning of what an automation is told to do. Opens the whole of it. */
export function AgentInstructionsCard({
  instructions,
  canvas,
  className,
}: InstructionsProps & { readonly className?: string }) {
  // The dialog has no trigger element of its own: the View button sets this to true, and the
  // dialog reports closing through onOpenChange.
  const [isOpen, setIsOpen] = useState(false);
  // The preview sits in an inert container, which keeps its links and controls out of the tab
  // order and away from clicks, leaving the View button to act for the card. The text is
  // positioned absolutely, so its length adds nothing to the card's height; the overflow is
  // clipped and fades out at the bottom.
  return (
    <Card
      render={<section />}
      aria-label="Instructions"
      className={cn("group/instructions relative overflow-hidden hover:border-border-strong", className)}
    >
      <div className="flex items-center justify-between">
        <h2 className="font-medium text-secondary-foreground text-xs">Instructions</h2>
        {/* Its area is the whole card: the text under it has links and controls of its own, which rest here. */}
        <Button
          variant="base"
          size="fitContent"
          className="gap-1 text-secondary-foreground text-xs after:absolute after:inset-0 after:z-1 after:rounded-lg focus-visible:outline-none focus-visible:after:outline-2 focus-visible:after:outline-primary focus-visible:after:-outline-offset-2 active:translate-none active:scale-none"
          aria-label="View instructions"
          analyticsId="agent-detail-view-instructions"
          analyticsCategory="agent-detail"
          onClick={() => setIsOpen(true)}
        >
          View
          <Icon name="IconExpand45" size={12} />
        </Button>
      </div>
      {canvas.source_template_canvas_id && <InstalledInstructionsNote canvas={canvas} className="mt-2" />}
      <div inert className="relative mt-2 min-h-24 flex-1">
        {/* The card is as high as its neighbour, whatever the text. */}
        <div className="absolute inset-0 -bottom-3 overflow-hidden mask-b-from-[calc(100%-48px)]">
          <Instructions instructions={instructions} canvas={canvas} />
        </div>
      </div>
      <Dialog open={isOpen} onOpenChange={setIsOpen}>
        <InstructionsDialog instructions={instructions} canvas={canvas} />
      </Dialog>
    </Card>
  );
}

function InstructionsDialog({ instructions, canvas }: InstructionsProps) {
  // An automation installed from a template inherits its instructions, so the dialog says so and
  // leaves out the edit link.
  const isInstalled = Boolean(canvas.source_template_canvas_id);
  // The outer content hides its overflow and the inner card scrolls instead, which keeps the title
  // and edit link in view over a long text. The card's tabIndex lets it take focus, so that it can
  // be scrolled from the keyboard even when the text holds nothing focusable.
  return (
    <DialogContent className="max-w-3xl" innerClassName="overflow-hidden">
      <DialogHeader className="flex-row items-start gap-4">
        <div className="flex min-w-0 flex-1 flex-col gap-1">
          <DialogTitle>Instructions</DialogTitle>
          <DialogDescription>
            {isInstalled
              ? `Instructions inherited from Marketplace for this ${entityLabels.automation}.`
              : `Read-only instructions for this ${entityLabels.automation}.`}
          </DialogDescription>
        </div>
        {!isInstalled && (
          <AppLink
            variant="outline"
            size="xs"
            to="/a/$workflowId"
            params={{ workflowId: canvas.id }}
            data-tab-title={canvas.title ?? undefined}
            analyticsId="agent-detail-dialog-edit"
            analyticsCategory="agent-detail"
          >
            <Icon name="IconPencil" size={14} />
            Edit
          </AppLink>
        )}
      </DialogHeader>
      <Card
        tabIndex={0}
        role="document"
        aria-label="Instructions"
        className="min-h-32 flex-1 overflow-y-auto px-5 py-4"
      >
        <Instructions instructions={instructions} canvas={canvas} />
      </Card>
    </DialogContent>
  );
}

function Instructions({ instructions, canvas }: InstructionsProps) {
  // Works as a test for emptiness because the text arrives trimmed; a string of spaces would count
  // as instructions and open a blank editor.
  if (!instructions) return <p className="text-muted-foreground">No instructions added</p>;
  return <ReadOnlyInstructionsEditor canvas={canvas} instructions={instructions} />;
}

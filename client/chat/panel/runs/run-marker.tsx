/*
 * Marks the place where a run began and, if it was given a prompt, lets the reader unfold it. One
 * boolean drives the chevron, the button's expanded state and the panel together.
 */
import { useId, useState } from "react";
import type { RunWorkflowAttachment } from "@/api/types";
import { MarkerLine } from "@/client/chat/panel/markers/marker-line";
import { ToggleChevron } from "@/client/chat/panel/markers/toggle-chevron";
import { Button } from "@/client/kit/buttons/button";
import { PayloadPanel } from "./payload-panel";

/** An automation started working here, with these instructions. */
export function RunMarker({ attachment }: { readonly attachment: RunWorkflowAttachment }) {
  const [isOpen, setIsOpen] = useState(false);
  // Ties the button's `aria-controls` to the panel. It differs for each marker, so several runs in
  // one chat don't share an id.
  const panelId = useId();
  const prompt = attachment.prompt_context;
  // A missing or empty prompt leaves nothing to unfold, so the plain word stands without a button.
  // The hooks above have run by then, as React requires.
  if (!prompt) return <MarkerLine>Run</MarkerLine>;
  return (
    <div className="w-full min-w-0">
      <MarkerLine>
        <Button
          variant="ghost"
          size="xs"
          aria-expanded={isOpen}
          aria-controls={panelId}
          analyticsId="toggle-run-workflow-payload"
          analyticsCategory={undefined}
          className="gap-1 text-muted-foreground text-xxs uppercase tracking-wider"
          onClick={() => setIsOpen(!isOpen)}
        >
          Run
          <ToggleChevron isOpen={isOpen} />
        </Button>
      </MarkerLine>
      <PayloadPanel
        id={panelId}
        isOpen={isOpen}
        label="What the run was started with"
        payload={prompt}
        className="mb-4 whitespace-pre bg-elevation-1 shadow-raised"
      />
    </div>
  );
}

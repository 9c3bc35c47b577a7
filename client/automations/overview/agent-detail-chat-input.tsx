/*
 * Places a chat composer at the bottom of the automation's page, its draft wired to start a chat
 * about that automation. The surrounding bar fades over the content and lets clicks through; the
 * composer turns pointer events back on for itself.
 */
import type { Canvas, PromptBlueprint } from "@/api/types";
import { NewCanvasComposer } from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import { entityLabels } from "@/client/core/format/nouns";
import { useChatAboutResource } from "@/client/library/creation/use-chat-about-resource";

interface AgentDetailChatInputProps {
  readonly canvas: Canvas;
  readonly blueprint: PromptBlueprint;
}

/** Begins a chat about the automation, in a canvas of its own. */
export function AgentDetailChatInput({ canvas, blueprint }: AgentDetailChatInputProps) {
  // The automation is identified by its canvas id, not the blueprint's. The blueprint gives the
  // label alone, with "Automation" in place of an empty name.
  const { start } = useChatAboutResource({
    kind: "automation",
    id: canvas.id,
    label: blueprint.name || "Automation",
  });
  // The key contains the canvas id, so text begun for one automation is not keyed to another.
  const draft = useNewCanvasDraft(`draft:automation-${canvas.id}`, start);
  return (
    <div className="pointer-events-none sticky bottom-0 z-10 mt-auto shrink-0 bg-linear-to-t from-background via-background/80 to-transparent px-4.5 pt-8 pb-4">
      <NewCanvasComposer
        {...draft}
        placeholderOverride={`Ask about or change this ${entityLabels.automation}...`}
        analyticsCategory="agent-detail"
        submitAnalyticsId="agent-detail-chat-submit"
        inputAnalyticsId="agent-detail-chat-input"
        className="pointer-events-auto mx-auto w-full max-w-2xl"
      />
    </div>
  );
}

import type { Canvas, PromptBlueprint } from "@/api/types";
import { AgentHealthCard } from "@/client/automations/health/agent-health-card";
import { AvgDurationCard } from "@/client/automations/health/avg-duration-card";
import { computeAgentRunHealth } from "@/client/automations/health/run-health";
import type { BlueprintRun } from "@/client/automations/runs/run-status";
import { buildAutomationTriggerItems } from "@/client/automations/shared/automation-trigger-items";
import { useInstructions } from "@/client/automations/shared/use-instructions";
import { AgentDetailsPanel } from "./agent-details-panel";
import { AgentInstructionsCard } from "./agent-instructions-card";

interface AgentOverviewProps {
  readonly canvas: Canvas;
  readonly blueprint: PromptBlueprint;
  /** The newest first; nothing until they are known. */
  readonly runs: readonly BlueprintRun[] | undefined;
}

/** How an automation has been doing, what it is told to do and how it is set up. */
export function AgentOverview({ canvas, blueprint, runs }: AgentOverviewProps) {
  const instructions = useInstructions(canvas.id) ?? "";
  const health = { ...computeAgentRunHealth(runs ?? []), isKnown: runs !== undefined };
  return (
    <div className="grid gap-3 @3xl:grid-cols-3 @3xl:grid-rows-[1fr_3fr]">
      <AgentHealthCard
        {...health}
        failedCount={health.finishedCount - health.succeededCount}
        className="@3xl:col-span-2"
      />
      <AvgDurationCard {...health} />
      <AgentInstructionsCard
        canvas={canvas}
        instructions={instructions}
        className="@max-3xl:h-72 @3xl:col-span-2"
      />
      <AgentDetailsPanel
        canvas={canvas}
        blueprint={blueprint}
        triggerItems={buildAutomationTriggerItems(blueprint.triggers, blueprint.channels)}
      />
    </div>
  );
}

import type { Canvas, PromptBlueprint } from "@/api/types";
import type { ServiceContext } from "../context";
import { executionAnswer, runOf } from "./automation-runs";
import { type AutomationRecord, automationOf, automations } from "./automations";
import { type CanvasRecord, canvases } from "./canvases";
import { people, userAnswer } from "./people";
import { policyAnswer } from "./restrictions";

/** What people see of an automation besides its canvas, and of a run besides its own. */
export function automationFields(service: ServiceContext, canvas: CanvasRecord): Partial<Canvas> {
  const automation = automationOf(service.store, canvas.id);
  if (automation) return { prompt_blueprint: blueprintAnswer(service, automation) };
  const run = runOf(service.store, canvas.id);
  if (!run) return {};
  const { automation_id: id, canvas_id, created_at } = run;
  return {
    // Runs outlive their automation: then nothing leads there any more.
    blueprint: {
      id,
      canvas_id: automations(service.store).get(id)?.canvas_id ?? null,
      memory_canvas_id: null,
    },
    agent_execution: executionAnswer(service, run),
    blueprint_workflow_run: { id: run.id, canvas_id, created_at },
  };
}

/** An automation is called like its canvas. */
export function blueprintAnswer(service: ServiceContext, automation: AutomationRecord): PromptBlueprint {
  const { store } = service;
  const { id, canvas_id, enabled, triggers = [], channels = [], run_as_user_id, default_model } = automation;
  const runAs = run_as_user_id ? people(store).get(run_as_user_id) : undefined;
  return {
    id,
    canvas_id,
    name: canvases(store).get(canvas_id)?.title ?? null,
    enabled,
    triggers: [...triggers],
    channels: [...channels],
    run_as_user: runAs ? userAnswer(service, runAs) : null,
    policy: policyAnswer(service, id),
    default_model: default_model ?? null,
    // The assistant keeps no notes of its own between runs.
    memory_canvas_id: null,
  };
}

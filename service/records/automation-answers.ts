/*
 * Builds the parts of answers that tell of automations and their runs. A canvas is tried as an
 * automation first, then as an automation's run, then as a coding run, and the first match decides
 * which fields it gets. What a person sees also depends on their rights: attached automations they
 * can't open are dropped, and triggers are answered with regard to whether they may change the
 * canvas.
 */
import type { AttachedAgent, Canvas, PromptBlueprint } from "@/api/types";
import { triggerAnswer } from "../automations/trigger-answers";
import type { ServiceContext } from "../context";
import { canChange, isMember } from "../rights/levels";
import { executionAnswer, runOf } from "./automation-runs";
import { type AutomationRecord, automationOf, automations } from "./automations";
import { type CanvasRecord, canvases } from "./canvases";
import { chats } from "./chats";
import { codingExecution } from "./coding-runs";
import { type Person, userOf } from "./people";
import { policyAnswer } from "./restrictions";

/** What people see of an automation besides its canvas, and of a run besides its own. */
export function automationFields(
  service: ServiceContext,
  person: Person,
  canvas: CanvasRecord,
): Partial<Canvas> {
  const automation = automationOf(service.store, canvas.id);
  if (automation) return { prompt_blueprint: blueprintAnswer(service, person, automation) };
  const run = runOf(service.store, canvas.id);
  // A canvas that is none of the three adds no fields at all.
  if (!run) {
    const execution = codingExecution(service, canvas.id);
    return execution ? { agent_execution: execution } : {};
  }
  // `id` is the automation's id from here on. The run's own id is read from `run.id` below.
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

/** Who may not open an automation doesn't hear of it. */
export function attachedAgents(
  { store }: ServiceContext,
  person: Person,
  { attached_automations: attached = [] }: CanvasRecord,
): AttachedAgent[] {
  return attached.flatMap(({ canvas_id, chat_id }) => {
    const canvas = canvases(store).get(canvas_id);
    // An empty list makes `flatMap` drop the entry, so a deleted canvas and a closed one look
    // alike. A missing chat only leaves the title null.
    if (!canvas || !isMember(store, person, canvas)) return [];
    const target_chat_title = chats(store).get(chat_id)?.title ?? null;
    return { id: canvas.id, name: canvas.title ?? "Untitled automation", target_chat_title };
  });
}

/** An automation is called like its canvas. */
export function blueprintAnswer(
  service: ServiceContext,
  person: Person,
  automation: AutomationRecord,
): PromptBlueprint {
  const { store } = service;
  const { id, canvas_id, enabled, triggers = [], channels = [], run_as_user_id, default_model } = automation;
  const canvas = canvases(store).get(canvas_id);
  // Without its canvas nobody counts as an editor. The answer is still built, with a null name and
  // the policy looked up in the person's own organisation.
  const isEditor = canvas !== undefined && canChange(store, person, canvas);
  return {
    id,
    canvas_id,
    name: canvas?.title ?? null,
    enabled,
    triggers: triggers.map((trigger) => triggerAnswer(service, automation, trigger, isEditor)),
    channels: [...channels],
    run_as_user: userOf(service, run_as_user_id),
    policy: policyAnswer(service, canvas?.organization_id ?? person.organization_id, id),
    default_model: default_model ?? null,
    // The assistant keeps no notes of its own between runs.
    memory_canvas_id: null,
  };
}

/*
 * Makes an automation out of a proposed change, or alters an existing one, and can take either
 * back. Making returns a memory, which is all that taking back has to go by: a new automation is
 * removed as an untouched canvas, a changed one gets its old settings, text and title again.
 * Settings are compared in a normalised form, so that only what people set counts as a later
 * change.
 */
import { isDeepStrictEqual } from "node:util";
import { z } from "zod";
import type { AutomationTriggerWrite, BlueprintChannelWrite } from "@/api/types";
import { notFound } from "../../contract/service-error";
import { type AutomationRecord, automationOf } from "../../records/automations";
import { pick } from "../../records/pick";
import { canvasFor } from "../../rights/canvases-and-folders";
import { type NewCanvas, removeUntouched, renameCanvas } from "./canvas-changes";
import { changedSince, defineChange, type Made, type Work } from "./change-here";
import { canvasReference, name, text } from "./fields";
import { type ChangedPassage, changeText, takeTextBack } from "./text-changes";

/** The contract checks its entries when they are sent on. What isn't said stays as it is. */
const list = <Entry>() =>
  z
    .array(z.custom<Entry>())
    .nullish()
    .transform((entries) => entries ?? undefined);

const AUTOMATION = z.object({
  agent_reference: canvasReference.nullish(),
  name,
  prompt: text,
  triggers: list<AutomationTriggerWrite>(),
  channels: list<BlueprintChannelWrite>(),
  enabled: z.boolean().optional(),
});

type Settings = Pick<z.output<typeof AUTOMATION>, "triggers" | "channels" | "enabled">;

/**
 * The two shapes are told apart by the key "made", which only a newly created automation has.
 */
type Memory =
  | { readonly made: NewCanvas }
  | {
      readonly id: string;
      readonly title: string;
      readonly before: Settings;
      readonly after: Settings;
      readonly passage: ChangedPassage;
    };

/** Makes an automation, or changes the one that is named. */
export const automationChange = defineChange(AUTOMATION, {
  async make(work, { agent_reference: id, name, prompt, ...settings }): Promise<Made<Memory>> {
    const { service, person } = work;
    if (!id) {
      // These defaults replace undefined but not null, so they rely on list having turned null
      // into undefined. A new automation stays switched off unless the change enables it.
      const { triggers = [], channels = [], enabled = false } = settings;
      const body = { type: "agent", name, prompt, triggers, channels, enabled } as const;
      const { data } = await service.perform(person, "createBlueprint", { body });
      const canvas = canvasFor(service.store, person, data.canvas_id ?? "", "owner");
      const made = { canvas_id: canvas.id, updated_at: canvas.updated_at };
      return { path: `/agents/${canvas.id}`, memory: { made } };
    }
    const { title: earlierTitle } = canvasFor(service.store, person, id, "editor");
    // Has to be read before the update, or the earlier settings would be lost to takeBack.
    const before = settingsOf(automationFor(work, id));
    await updateSettings(work, id, settings);
    await renameCanvas(work, id, name);
    const passage = await changeText(work, id, () => prompt);
    // Read back from the record, since the change may name only some settings. If it sets just
    // "enabled", this still holds the triggers and channels that takeBack compares.
    const after = settingsOf(automationFor(work, id));
    const title = earlierTitle ?? "";
    return { path: `/agents/${id}`, memory: { id, title, before, after, passage } };
  },
  async takeBack(work, memory: Memory) {
    if ("made" in memory) {
      await removeUntouched(work, memory.made);
      return;
    }
    const { id, title, before, after, passage } = memory;
    // Compared before anything is put back, so that a mismatch leaves text, settings and title as
    // they are.
    if (!isDeepStrictEqual(settingsOf(automationFor(work, id)), after)) throw changedSince("this automation");
    await takeTextBack(work, passage);
    await updateSettings(work, id, before);
    await renameCanvas(work, id, title);
  },
});

function automationFor({ service }: Work, canvasId: string): AutomationRecord {
  const automation = automationOf(service.store, canvasId);
  if (!automation) throw notFound("Automation");
  return automation;
}

/** What people set. When it runs next changes by itself. */
function settingsOf({ enabled, triggers = [], channels = [] }: AutomationRecord): Settings {
  const set = triggers.map((trigger) => ({ ...trigger, next_run_at: null }));
  // The round trip through JSON drops keys whose value is undefined; a strict comparison would
  // otherwise tell them apart from missing keys.
  return JSON.parse(JSON.stringify({ enabled, triggers: set, channels }));
}

function updateSettings({ service, person }: Work, blueprint_id: string, settings: Settings) {
  const body = { type: "agent", ...pick(settings, "enabled", "triggers", "channels") } as const;
  return service.perform(person, "updateBlueprint", { path: { blueprint_id }, body });
}

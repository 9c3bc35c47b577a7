/*
 * Creates an automation from a template or from a description, or overwrites the content of an
 * existing one when canvasId is given. Both ways pass through run, which lets one change go at a
 * time and drops the draft after success. A new automation is posted, then opened by open; an
 * existing one is changed by the function from useReplaceContent, which needs its editor to be
 * open. A description travels on as a first chat message, in the navigation state or, if that
 * navigation doesn't happen, through beginChatFromHere.
 */
import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { AutomationTemplate, ExternalChannel, ScheduleTriggerWrite } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { type NavigateFromHere, useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { type DraftKey, dropSentDraft, getDraft } from "@/client/core/storage/drafts";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { setCachedPromptBlueprint } from "@/client/library/cache/automation-caches";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { beginChatFromHere } from "@/client/library/creation/begin-chat-from-here";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { suggestedScheduleTrigger } from "./suggested-schedule";

const NEW_NAME = "New automation";

/** A template as the user left it. */
interface EditedTemplate {
  readonly template: AutomationTemplate;
  readonly name: string;
  readonly instructions: string;
  readonly channels: readonly ExternalChannel[];
}

/**
 * What an existing automation is given. Channels are optional: without them the request doesn't
 * mention channels, whereas an empty array is sent as such.
 */
interface AutomationContent {
  readonly name: string;
  readonly instructions: string;
  readonly triggers: ScheduleTriggerWrite[];
  readonly channels?: ExternalChannel[];
}

interface CreationOptions {
  /** Of an automation that begins anew; a new one has none yet. */
  readonly canvasId: string | undefined;
  /** The automation is there, and the dialog has done its work. */
  readonly onDone: () => void | Promise<void>;
}

export interface AutomationCreation {
  readonly isPending: boolean;
  /** Where a description, or what is made of a template, waits until the automation is there. */
  readonly draftKey: (templateId?: string) => DraftKey;
  readonly createFromTemplate: (edited: EditedTemplate) => Promise<void>;
  /** Has the assistant build what is described, where anything is. */
  readonly createFromScratch: (description?: string) => Promise<void>;
}

/** Makes a new automation and opens it, or gives an existing one another content. */
export function useAutomationCreation({ canvasId, onDone }: CreationOptions): AutomationCreation {
  // Two ways to navigate: this one reports whether it went, and the plain one below opens the page
  // regardless, when the chat asks for it.
  const navigateFromHere = useNavigateFromHere();
  const navigateAnyway = useNavigate();
  const queryClient = useQueryClient();
  const { mutateAsync: create } = useApiMutation("post", "/blueprints");
  const replaceContent = useReplaceContent();
  // Shared by both create functions, so a template can't be sent while a description is under way,
  // and isPending speaks for both.
  const { isRunning: isPending, run: runAlone } = useOneAtATime();

  // Without a canvas, template t1 gives "draft:new-automation--t1", and the prompt box, which has
  // no template, "draft:new-automation--". The canvas id keeps drafts for an existing automation
  // apart from those for a new one.
  const draftKey = (templateId = "") => `draft:new-automation-${canvasId ?? ""}-${templateId}` as const;
  // Wraps a change with the care of its draft; undefined means that there is no draft to drop.
  const run = (draft: DraftKey | undefined, change: (navigate: NavigateFromHere) => Promise<void>) =>
    runAlone(async () => {
      // Read before the request, because the user may go on writing while it runs. dropSentDraft
      // is given this state, not a later one.
      const sent = draft && getDraft(draft);
      // The navigate function is obtained before anything is awaited. If the change fails, the
      // error leaves from here, and the draft is kept for another try.
      await change(navigateFromHere());
      if (draft) dropSentDraft(draft, sent);
    });

  // Closes the work on a new automation and shows it. The description is passed on just when there
  // is one; a template has none.
  const open = async (navigate: NavigateFromHere, newId: string, description?: string) => {
    // Lists of canvases are refreshed in the background; opening the page doesn't wait for them.
    void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
    // Awaited before navigating, so the dialog has finished by the time the page changes.
    await onDone();
    const options = bootstrapOptions(description);
    const page = { to: "/a/$workflowId", params: { workflowId: newId } } as const;
    const state = { memoNavigationData: { [newId]: options } };
    // The state is keyed by the new id and left out without a description.
    const hasGone = await navigate({ ...page, ...(description !== undefined && { state }) });
    // Without the navigation nobody would read that state, so the chat is begun from here, with a
    // callback that leads to the page.
    if (!hasGone) await beginChatFromHere(newId, options, () => void navigateAnyway(page));
  };

  return {
    isPending,
    draftKey,
    createFromTemplate: ({ template, ...edited }) =>
      run(draftKey(template.id), async (navigate) => {
        const trigger = suggestedScheduleTrigger(template);
        // Without a schedule an empty list is sent, so an existing automation is told to have no
        // triggers rather than to keep its own.
        const triggers = trigger ? [trigger] : [];
        const channels = [...edited.channels];
        // A name of spaces alone falls back to the template's, and spaces around any other name
        // are cut off.
        const name = edited.name.trim() || template.name;
        // The existing automation keeps its id and its page, so there is nothing to open
        // afterwards.
        if (canvasId) {
          const { instructions } = edited;
          await replaceContent(canvasId, { name, instructions, triggers, channels });
          return onDone();
        }
        // Posted with enabled set to false, and with empty instructions turned into null. The
        // answer's canvas_id is what the page is opened with.
        const { data } = await create({
          body: {
            type: "agent",
            name,
            triggers,
            prompt: edited.instructions || null,
            enabled: false,
            channels,
            source_template_id: template.id,
          },
        });
        return open(navigate, data.canvas_id);
      }),
    // Undefined means the blank card. It then names no draft, so a text waiting in the prompt box
    // survives.
    createFromScratch: (description) =>
      run(description === undefined ? undefined : draftKey(), async (navigate) => {
        if (canvasId) {
          // Name, instructions and triggers are reset before the assistant gets the description.
          // Channels aren't mentioned in the request.
          await replaceContent(canvasId, { name: NEW_NAME, instructions: "", triggers: [] });
          await onDone();
          // The page is open already, and hands its chat the description as it does for a new automation.
          if (description === undefined) return;
          const options = bootstrapOptions(description);
          const state = { memoNavigationData: { [canvasId]: options } };
          // Stays on the same route with the same search parameters and replaces the history
          // entry, so going back doesn't land on this page twice.
          const isHere = await navigate({ to: ".", search: true, state, replace: true });
          const page = { to: "/a/$workflowId", params: { workflowId: canvasId } } as const;
          // The same fallback as for a new automation, with the existing id.
          if (!isHere) await beginChatFromHere(canvasId, options, () => void navigateAnyway(page));
          return;
        }
        const { data } = await create({
          body: { type: "agent", name: NEW_NAME, triggers: [], prompt: "", enabled: false },
        });
        // Unlike the template's way, this passes the description on, which may be undefined for a
        // blank start.
        return open(navigate, data.canvas_id, description);
      }),
  };
}

/**
 * Gives a function that changes an existing automation in order: triggers and channels, title,
 * caches, and last the document.
 */
function useReplaceContent() {
  const queryClient = useQueryClient();
  const { mutateAsync: updateBlueprint } = useApiMutation("patch", "/blueprints/{blueprint_id}");
  const { mutateAsync: updateCanvas } = useApiMutation("patch", "/canvas/{canvas_id}");

  return async (canvasId: string, { name, instructions, triggers, channels }: AutomationContent) => {
    // Else all but the instructions would change.
    const editor = currentContentEditors.get(canvasId);
    // Stands before both requests, so an automation whose editor isn't open is left wholly
    // untouched.
    if (!editor) throw new Error("The automation's instructions aren't open yet");
    // Awaited first, because the request for the title takes its canvas id from this answer. Every
    // channel sent gets require_mention set to true.
    const { data: blueprint } = await updateBlueprint({
      params: { path: { blueprint_id: canvasId } },
      body: {
        type: "agent",
        triggers,
        ...(channels && { channels: channels.map((channel) => ({ ...channel, require_mention: true })) }),
      },
    });
    const { data: canvas } = await updateCanvas({
      params: { path: { canvas_id: blueprint.canvas_id } },
      body: { title: name },
    });
    // The blueprint was answered before the title changed, so its name may be the former one. The
    // canvas's answer is later and wins, unless its name is missing or empty.
    const named = { ...blueprint, name: canvas.prompt_blueprint?.name || blueprint.name };
    showChanged(queryClient, { ...canvas, prompt_blueprint: named });
    // Written into the document that is open in this window, and with it into everybody's.
    const { setEditorMarkdown } = await import("@/shared/document/markdown/editor-markdown");
    // The editor is looked up again, since it may have been replaced during the requests; the one
    // found at the start is the fallback.
    setEditorMarkdown(currentContentEditors.get(canvasId) ?? editor, instructions);
  };
}

/**
 * The merged answers go into the caches directly, so the new name and triggers show without
 * another fetch. The blueprint is handed over separately as well, under the canvas's id.
 */
function showChanged(queryClient: QueryClient, canvas: AutomationCanvas): void {
  syncCanvasCaches(queryClient, canvas, canvas);
  setCachedPromptBlueprint(queryClient, canvas.id, canvas.prompt_blueprint);
}

/** Has the chat of the new automation begin with its description. */
function bootstrapOptions(instructions: string | undefined): MemoNavigationOptions {
  // Compared with undefined rather than tested for content: no description means no first message,
  // while an empty string would still send one.
  return instructions === undefined
    ? {}
    : { initialChatMessage: [{ type: "bootstrap_agent", instructions }] };
}

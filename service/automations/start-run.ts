import type { TriggerContextAttachment } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { openConversation } from "../assistant/conversation";
import { progressRecords } from "../assistant/progress";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { addCanvas } from "../records/add-canvas";
import { type AutomationRunRecord, automationRuns, runInChat } from "../records/automation-runs";
import type { AutomationRecord } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { chats, chatsOf } from "../records/chats";
import { creatorGrant, type Grant } from "../records/grants";
import { type Person, people } from "../records/people";
import { instructionsOf } from "../records/publications";
import { recordUsage } from "../records/usage";
import { guidesOf } from "./guides";

/** What started a run when nobody pressed a button for it. */
export interface Occasion {
  /** In few words, as "schedule" or "email". */
  readonly kind: string;
  /** What came in from outside, as text. */
  readonly payload: string | null;
  /** Somebody wrote in a channel: it is their run. Else nobody has started it. */
  readonly isPersonal?: boolean;
}

/**
 * Lets the assistant follow an automation's instructions, in the chat of a new canvas beside the automation's. The run
 * is the invoker's, unless the automation always works as somebody else.
 */
export function startRun(
  service: ServiceContext,
  automation: AutomationRecord,
  invoker: Person,
  occasion?: Occasion,
): AutomationRunRecord {
  const { store } = service;
  const canvas = service.readCanvas(automation.canvas_id);
  if (!canvas) throw new ServiceError(404, "This automation is gone");
  const worker = workerOf(service, automation, invoker);
  const isByItself = occasion !== undefined && !occasion.isPersonal;
  const guided_by = guidesOf(service, automation, canvas, worker, occasion?.isPersonal ? invoker : undefined);
  const run = store.transaction(() => {
    const added = addCanvas(
      service,
      worker,
      {
        canvas_type: "workflow_run",
        title: canvas.title,
        folder_id: canvas.folder_id,
        grants: runGrants(canvas, worker, invoker),
      },
      { title: canvas.title, model: automation.default_model ?? null, is_shared: true },
    );
    return automationRuns(store).put({
      id: createId("run"),
      canvas_id: added.id,
      chat_id: chatsOf(store, added.id)[0]?.id ?? "",
      automation_id: automation.id,
      invoked_by: isByItself ? null : invoker.id,
      guided_by,
      created_at: added.created_at,
    });
  });
  recordUsage(store, {
    organization_id: worker.organization_id,
    user_id: worker.id,
    at: service.clock.now(),
    category: "agents",
    source_id: automation.id,
    canvas_id: run.canvas_id,
    title: canvas.title,
    model: automation.default_model ?? null,
    // What the assistant writes is added to it.
    credits: 0,
  });
  const chat = chats(store).get(run.chat_id);
  if (chat) {
    openConversation(service, chat).post(worker, [
      ...(occasion ? [contextOf(occasion)] : []),
      { type: "run_workflow", prompt_context: instructionsOf(store, canvas) },
    ]);
  }
  return run;
}

function contextOf({ kind, payload }: Occasion): TriggerContextAttachment {
  return { type: "trigger_context", kind, payload };
}

/** For whom the assistant works. */
function workerOf({ store }: ServiceContext, { run_as_user_id }: AutomationRecord, invoker: Person): Person {
  const person = run_as_user_id ? people(store).get(run_as_user_id) : invoker;
  if (person?.status !== "active") {
    throw new ServiceError(422, "The account that this automation runs as isn't active any more");
  }
  return person;
}

/** Whoever is let into an automation sees its runs, and whoever started one may do everything with it. */
function runGrants(automation: CanvasRecord, worker: Person, invoker: Person): Grant[] {
  const isOther = (grant: Grant) =>
    !["public", "request_access", "pending_invitation"].includes(grant.grantee_type) &&
    grant.grantee_user_id !== worker.id &&
    grant.grantee_user_id !== invoker.id;
  const others = automation.grants.filter(isOther).map((grant): Grant => ({ ...grant, source: "direct" }));
  const own = { ...creatorGrant(invoker.id), source: "direct" } as const;
  return [creatorGrant(worker.id), ...(invoker.id === worker.id ? [] : [own]), ...others];
}

/** Goes on with what the service's end has cut off: nobody may come to look at a run for days. */
export function resumeRuns(service: ServiceContext): void {
  const { store } = service;
  for (const { id } of progressRecords(store).listBy("is_working", true)) {
    const chat = runInChat(store, id) && chats(store).get(id);
    if (chat) openConversation(service, chat);
  }
}

/*
 * Patches two canvases with the automations attached to them. The canvases and their chats must
 * have been seeded before.
 */
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { chatsOf } from "../records/chats";
import { FROM_LINEAR, FROM_SLACK } from "./canvas-list";
import { canvasId } from "./canvas-seed";

const ATTACHED: readonly [canvasId: string, automations: readonly string[]][] = [
  [FROM_SLACK, ["supportanswers", "weekinreview"]],
  [FROM_LINEAR, ["weekinreview"]],
];

/** Two canvases of which automations take care. */
export function seedAttachedAutomations({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const [id, automations] of ATTACHED) {
      // All automations of a canvas share its first chat; without a chat the id stays empty
      // instead of failing.
      const chat_id = chatsOf(store, id)[0]?.id ?? "";
      const attached_automations = automations.map((handle) => ({ canvas_id: canvasId(handle), chat_id }));
      canvases(store).patch(id, { attached_automations });
    }
  });
}

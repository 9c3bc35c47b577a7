import type { ServiceContext } from "../context";
import { canvasId, sowCanvas } from "./canvas-seed";

/** A text that names things in outside services, one of which isn't connected. */
export function seedPills({ store }: ServiceContext): void {
  sowCanvas(store, {
    id: canvasId("releaseday"),
    title: "Release day",
    creator_id: "user_ben",
    folder: "folder_product",
    updated_at: "2026-12-15T16:00:00.000Z",
    content: `What to do when a release is out, in this order.

1. Tell {{resource:slack_channel:slack_channel_release,slack_channel_support}} what changed
2. Close the issues of {{resource:linear_team}}
3. Answer questions in {{resource:discord_channel}} until the evening
`,
  });
}

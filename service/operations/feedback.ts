import { createId } from "@/shared/identifiers";
import { feedback as feedbackIn } from "../records/feedback";
import { ownFileFor } from "../rights/files";
import { operations } from "./operations";

export const feedback = operations({
  sendFeedback({ user, body, store, service }) {
    if (body.screenshot_id) ownFileFor(store, user, body.screenshot_id);
    const created_at = service.clock.iso();
    feedbackIn(store).put({ ...body, id: createId("feedback"), user_id: user.id, created_at });
    return { data: null };
  },
});

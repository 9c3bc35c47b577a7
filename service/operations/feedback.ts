/*
 * Stores what a person writes as feedback, with the debug data and screenshot that may come along.
 */
import { createId } from "@/shared/identifiers";
import { feedback as feedbackIn } from "../records/feedback";
import { ownFileFor } from "../rights/files";
import { operations } from "./operations";

export const feedback = operations({
  sendFeedback({ user, body, store, service }) {
    const { feedback: text, debug_data, screenshot_id = null } = body;
    // Called for its check alone: a screenshot has to be the person's own file before anything is
    // stored.
    if (screenshot_id) ownFileFor(store, user, screenshot_id);
    feedbackIn(store).put({
      id: createId("feedback"),
      user_id: user.id,
      feedback: text,
      debug_data,
      screenshot_id,
      created_at: service.clock.iso(),
    });
    return { data: null };
  },
});

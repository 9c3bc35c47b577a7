/*
 * Tells whether a mentioned person, group or audience can see a canvas, and carries out the
 * mention itself. Both operations demand the right to edit and narrow the body to a single target
 * first. A mention may then share the canvas, tells those it reaches and is stored, all in one
 * transaction. The stored record is also what turns a repeated request into a plain success
 * without effect.
 */
import type { CanvasMentionTarget } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { canvasMentions as mentions } from "../records/canvas-mentions";
import { tellMentioned } from "../records/canvas-notices";
import { canvases } from "../records/canvases";
import { canSeeMention, reachedBy, shareWithMentioned } from "../records/mention-access";
import { canvasFor } from "../rights/canvases-and-folders";
import { operations } from "./operations";

export const canvasMentions = operations({
  checkCanvasMention({ user, path, body, store }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    return { data: { has_access: canSeeMention(store, canvas, onlyTarget(body)) } };
  },

  createCanvasMention({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    const target = onlyTarget(body);
    // Asks for a person or group that there is.
    const hasAccess = canSeeMention(store, canvas, target);
    // The canvas id is part of the key, so the same mention_id on two canvases makes two records.
    const id = `${canvas.id}:${body.mention_id}`;
    if (mentions(store).get(id)) return { data: null };
    store.transaction(() => {
      if (body.share && !hasAccess) {
        const tellReaders = shareWithMentioned(service, user, canvas, {
          share_mentioned_user_ids: target.mentioned_user_id ? [target.mentioned_user_id] : [],
          share_mentioned_group_ids: target.mentioned_group_id ? [target.mentioned_group_id] : [],
          share_with_organization: target.audience === "everyone",
          tellsOfMention: true,
        });
        tellReaders();
      }
      // Reads the canvas again because sharing may just have changed its grants. With the earlier
      // record, people added a moment ago could be missed.
      const reached = reachedBy(store, canvases(store).get(canvas.id) ?? canvas, target);
      tellMentioned(service, user, canvas, { userIds: reached });
      mentions(store).put({
        id,
        canvas_id: canvas.id,
        author_id: user.id,
        target,
        notified_user_ids: reached.filter((id) => id !== user.id),
        created_at: service.clock.iso(),
      });
    });
    return { data: null };
  },
});

function onlyTarget({
  mentioned_user_id,
  mentioned_group_id,
  audience,
}: CanvasMentionTarget): CanvasMentionTarget {
  // Empty strings count as not given, so an empty group id beside a person is no second target.
  const given = Object.entries({ mentioned_user_id, mentioned_group_id, audience }).filter(([, id]) => id);
  if (given.length !== 1) throw new ServiceError(422, "A mention names one person, group or audience");
  return Object.fromEntries(given);
}

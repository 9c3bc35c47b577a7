import type { CanvasMentionTarget } from "@/api/types";
import { collection, type StoredRecord } from "../store/store";

/** Somebody was mentioned in a canvas's text, and told of it if they can see the canvas. */
interface CanvasMentionRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly author_id: string;
  readonly target: CanvasMentionTarget;
  /** Who could see the canvas then, without its author. */
  readonly notified_user_ids: readonly string[];
  readonly created_at: string;
}

export const canvasMentions = collection<CanvasMentionRecord>("canvas-mentions");

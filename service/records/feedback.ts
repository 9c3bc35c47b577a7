import type { FeedbackRequest } from "@/api/types";
import { growingCollection } from "../store/growing-collection";
import type { StoredRecord } from "../store/store";

/** What somebody wrote to the people who run Korvel. */
export interface FeedbackRecord extends StoredRecord, Readonly<FeedbackRequest> {
  readonly user_id: string;
  readonly created_at: string;
}

export const feedback = growingCollection<FeedbackRecord>("feedback", { by: ["user_id"] });

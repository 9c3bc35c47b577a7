/** What awaits a decision, and what was decided. */
export type ReviewsTab = "pending" | "reviewed";

/** The address of the reviews. */
export interface MarketplaceReviewsSearch {
  readonly publication_id?: string;
  readonly tab?: "reviewed";
}

/**
 * Keeps the category string of the marketplace reviews in one place.
 */
export const REVIEWS_CATEGORY = "marketplace-reviews";

/** Under which the use of the publishing dialogs is counted. */
export const PUBLISHING_CATEGORY = "marketplace-publishing";

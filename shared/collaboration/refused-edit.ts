/** The reason for which the service closes a document to a window whose edit no document can hold. */
export const REFUSED_EDIT = "refused-edit";

/** The reason for which it doesn't open one more document: its person has too much open for the service's memory. */
export const TOO_MUCH_OPEN = "too-much-open";

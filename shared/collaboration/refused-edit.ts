/** The reason for which the service closes a document to a window whose edit no document can hold. */
export const REFUSED_EDIT = "refused-edit";

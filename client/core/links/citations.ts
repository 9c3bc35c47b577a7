const CITED_TEXT = /[?&#]cited_text(?:=|&|#|$)/;

/** Whether the address points at a passage of its document, as the assistant's citations do. */
export function isCitationHref(address: string): boolean {
  return CITED_TEXT.test(normalizeCitationHref(address));
}

/** Undoes what markdown and markup writers escape in an address, so that its parameters can be found. */
export function normalizeCitationHref(address: string): string {
  return address
    .trim()
    .replaceAll(/(?:\\|%5C)_/gi, "_")
    .replaceAll("&amp;", "&");
}

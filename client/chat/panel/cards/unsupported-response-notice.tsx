import { QuoteChip } from "./quote-chip";

/** Stands for a part of an answer that this version can't show. */
export function UnsupportedResponseNotice() {
  return <QuoteChip icon="IconCircleInfo">This part of the answer needs a newer version of Korvel</QuoteChip>;
}

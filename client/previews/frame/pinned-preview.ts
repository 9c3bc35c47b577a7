import type { PreviewUrlResult } from "./preview-url";

/** What a view of a file or app shows for good, or why it shows nothing. */
export interface PinnedPreview {
  readonly fileId: string;
  /** Stays: a newer address of the same page would load it anew under somebody's hands. */
  readonly preview?: PreviewUrlResult;
  /** Has a view of its own, which stays until there is an address. */
  readonly failure?: { readonly error: unknown };
}

/** The state of the query for the address. */
interface AddressQuery {
  readonly data: PreviewUrlResult | undefined;
  readonly error: unknown;
  readonly isFetching: boolean;
}

/** What is shown now. The same object as before if nothing changes. */
export function followAddress(
  before: PinnedPreview,
  fileId: string,
  { data, error, isFetching }: AddressQuery,
  hasView: (error: unknown) => boolean,
): PinnedPreview {
  const current = before.fileId === fileId ? before : { fileId };
  if (isFetching) return current;
  if (error) {
    if (current.failure?.error === error || !hasView(error)) return current;
    return { fileId, failure: { error } };
  }
  return data && !current.preview ? { fileId, preview: data } : current;
}

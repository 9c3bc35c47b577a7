import { type QueryKey, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { followAddress, type PinnedPreview } from "./pinned-preview";
import type { PreviewUrlResult } from "./preview-url";

/** Signed addresses hold a little longer. */
const FRESH_MS = 240_000;

interface PreviewAddressOptions {
  readonly fileId: string;
  readonly queryKey: QueryKey;
  readonly resolvePreviewUrl: (signal: AbortSignal) => Promise<PreviewUrlResult>;
  /** Whether an error is shown in a way of its own. */
  readonly hasView: (error: unknown) => boolean;
}

/** The address that a preview was first given, and the state of the query for it. */
export function usePinnedPreview({ fileId, queryKey, resolvePreviewUrl, hasView }: PreviewAddressOptions) {
  const address = useQuery({
    queryKey,
    queryFn: ({ signal }) => resolvePreviewUrl(signal),
    staleTime: FRESH_MS,
    refetchOnWindowFocus: false,
    retry: false,
  });
  const [before, setPinned] = useState<PinnedPreview>({ fileId });
  const pinned = followAddress(before, fileId, address, hasView);
  if (pinned !== before) setPinned(pinned);
  return { ...pinned, address };
}

import { useEffect, useEffectEvent, useState } from "react";
import type { ExternalChannel, ExternalChannelType } from "@/api/types";

const TYPING_DELAY_MS = 300;

/** A channel as searches answer it; one without an address is shown without a link. */
export interface ChannelOption extends Pick<ExternalChannel, "origin_id" | "origin_name"> {
  origin_url?: string | null | undefined;
}

/** Searches the channels of one type. */
export type FetchChannelOptions = (
  type: ExternalChannelType,
  query: string | undefined,
) => Promise<readonly ChannelOption[]>;

/** The channels that match, and whether those of the present type and query are still on their way. */
export function useChannelSearch(
  type: ExternalChannelType,
  query: string,
  fetchOptions: FetchChannelOptions,
): { channels: readonly ExternalChannel[]; isLoading: boolean } {
  const [channels, setChannels] = useState<readonly ExternalChannel[]>([]);
  const [isLoading, setIsLoading] = useState(true);
  // Each channel keeps the type it was searched under: the old ones stay in view until the new ones arrive.
  const search = useEffectEvent(async (searchedType: ExternalChannelType, text: string) => {
    const options = await fetchOptions(searchedType, text || undefined);
    return options.map(({ origin_id, origin_name, origin_url }) => ({
      type: searchedType,
      origin_id,
      origin_name,
      origin_url: origin_url ?? "",
    }));
  });

  useEffect(() => {
    let isCurrent = true;
    const settle = (found: readonly ExternalChannel[]) => {
      if (!isCurrent) return;
      setChannels(found);
      setIsLoading(false);
    };
    setIsLoading(true);
    const timer = setTimeout(
      // A search that fails finds nothing; the next keystroke tries again.
      () => void search(type, query).then(settle, () => settle([])),
      query ? TYPING_DELAY_MS : 0,
    );
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [type, query]);

  return { channels, isLoading };
}

import { keepPreviousData } from "@tanstack/react-query";
import type { BlueprintChannelOption, ExternalChannelType } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";

interface ChannelOptions {
  readonly options: readonly BlueprintChannelOption[];
  /** Nothing has arrived yet. */
  readonly isPending: boolean;
  /** What is shown may not be what was typed last. */
  readonly isLoading: boolean;
}

/** The channels of a type that match a search, asked for once typing rests. Until they arrive the earlier ones stay. */
export function useChannelOptions(type: ExternalChannelType, search: string): ChannelOptions {
  const typed = search.trim();
  const settled = useDebouncedValue(typed);
  const query = typed && settled;
  const { data, isFetching } = useApiQuery(
    "get",
    "/blueprint_channels",
    { params: { query: { channel_type: type, ...(query && { query }) } } },
    { placeholderData: keepPreviousData },
  );
  return {
    options: data?.data.filter((option) => option.type === type) ?? [],
    isPending: isFetching && !data,
    isLoading: isFetching || query !== typed,
  };
}

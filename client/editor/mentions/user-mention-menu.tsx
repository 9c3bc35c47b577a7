import { useEffectEvent, useLayoutEffect } from "react";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useMentionSearch } from "@/client/core/mentions/use-mention-search";
import type { MentionMenuProps } from "@/client/editor/canvas-editor/canvas-api";
import { EditorMentionList } from "./editor-mention-list";

/** Searches whom the text behind an "@" means, and offers them. */
export function UserMentionMenu({ query, command, onNoResults, ...props }: MentionMenuProps) {
  const includeGroups = useFeaturesConfig().features.canvas_audience_mentions === true;
  const { options, isSearching, isReady, retry } = useMentionSearch(query, { includeGroups });
  const hasNoResults = !isSearching && isReady && options.length === 0;
  const tellOfNoResults = useEffectEvent(onNoResults);

  // Before the next paint: an empty list isn't worth a glance.
  useLayoutEffect(() => {
    if (hasNoResults) tellOfNoResults();
  }, [hasNoResults]);

  return (
    <EditorMentionList
      {...props}
      items={options}
      command={command}
      loading={isSearching}
      error={retry && { onRetry: retry }}
    />
  );
}

/*
 * Fetches the options for a search text and keeps the last answer together with the text it
 * belongs to. While a newer search runs, the older options stay on show, and the differing texts
 * are what says that it is loading.
 */
import type { Editor } from "@tiptap/core";
import { useEffect, useState } from "react";
import { throttle } from "@/client/core/ui/throttle";
import type { ActionItemOption } from "@/shared/document/schema/action-items/field-nodes";
import { fetchFieldOptions, type OptionsSource } from "./fetch-field-options";

const SEARCH_WAIT_MS = 200;

interface TypeaheadOptions {
  /** Undefined until the first answer. */
  readonly options: readonly ActionItemOption[] | undefined;
  readonly isLoading: boolean;
}

/** The options of a field that the text in its search finds. Only the latest search counts. */
export function useTypeaheadOptions(editor: Editor, source: OptionsSource, query: string): TypeaheadOptions {
  const { optionsType, optionsEndpoint, parentOptionValue, allowEmptyOption, emptyLabel } = source;
  const [answer, setAnswer] = useState<{ options: readonly ActionItemOption[]; query: string }>();
  // Kept in state so that every render shares one throttle. A new one on each render would hold
  // nothing back.
  const [search] = useState(() => throttle((run: () => void) => run(), SEARCH_WAIT_MS));
  useEffect(() => search.cancel, [search]);

  useEffect(() => {
    // Each search has its own flag. If the answer for "a" comes after "ab" was typed, the cleanup
    // has already lowered its flag, and it is dropped.
    let isCurrent = true;
    const list = { optionsType, optionsEndpoint, parentOptionValue, allowEmptyOption, emptyLabel };
    search(async () => {
      const options = await fetchFieldOptions(editor, list, { query });
      if (isCurrent) setAnswer({ options, query });
    });
    return () => {
      isCurrent = false;
    };
  }, [editor, search, query, optionsType, optionsEndpoint, parentOptionValue, allowEmptyOption, emptyLabel]);

  return { options: answer?.options, isLoading: answer?.query !== query };
}

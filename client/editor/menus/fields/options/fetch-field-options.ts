import type { Editor } from "@tiptap/core";
import type { ResourceOption } from "@/api/types";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import type {
  ActionItemOption,
  OptionsFieldAttributes,
} from "@/shared/document/schema/action-items/field-nodes";

/** Lists that no outside system has to be asked for. */
const BUILT_IN_LISTS: Readonly<Record<string, readonly ActionItemOption[]>> = {
  githubIssueState: [
    { key: "open", label: "Open" },
    { key: "closed", label: "Closed" },
  ],
};

export type OptionsSource = Pick<
  OptionsFieldAttributes,
  "optionsType" | "optionsEndpoint" | "parentOptionValue" | "allowEmptyOption" | "emptyLabel"
>;

interface FetchOptions {
  readonly query?: string;
  /** Nobody asked for the list: nobody hears that it can't be had. */
  readonly isQuiet?: boolean;
}

/** The options of a field that a search text finds. Empty when they can't be had: the field keeps what it shows. */
export async function fetchFieldOptions(
  editor: Editor,
  { optionsType, optionsEndpoint, parentOptionValue, allowEmptyOption, emptyLabel }: OptionsSource,
  { query = "", isQuiet = false }: FetchOptions = {},
): Promise<readonly ActionItemOption[]> {
  const builtIn = optionsType ? BUILT_IN_LISTS[optionsType] : undefined;
  if (builtIn) return builtIn;
  const fetchOptions = getEditorCanvasApi(editor)?.api.fetchActionItemOptions;
  if (!fetchOptions || !optionsEndpoint?.startsWith(OPTION_LISTS)) return [];
  try {
    const options = await fetchOptions(optionsEndpoint, {
      parentKey: parentOptionValue ?? undefined,
      query,
      raiseConnectionError: isQuiet,
    });
    const empty = allowEmptyOption ? [{ key: null, label: emptyLabel }] : [];
    return [...empty, ...options.map(toFieldOption)];
  } catch (error) {
    console.error("Failed to fetch typeahead options after retries, returning empty list", error);
    return [];
  }
}

/** A shared document names the list: it can ask the service for nothing else. */
const OPTION_LISTS = "/action_items/";

export function toFieldOption({
  key,
  label,
  url,
  image_url,
  color,
  icon,
  data,
}: ResourceOption): ActionItemOption {
  return {
    key,
    label,
    ...(url && { url }),
    ...(image_url && { iconUrl: image_url }),
    ...(color && { color }),
    ...(icon && { icon }),
    ...(data && { data }),
  };
}

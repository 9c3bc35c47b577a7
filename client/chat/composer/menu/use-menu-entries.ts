/*
 * Builds the list that the menu shows for a match. People are searched with the text as it stands,
 * resources only with the text after a pause, and the answers are filtered by sign and by what the
 * composer offers. Names are ranked, while resources keep their order and come last. Without a
 * match the list is empty.
 */
import type { ComposerAction } from "@/client/chat/composer/field/composer-action";
import { rankMentionOptions } from "@/client/core/mentions/mention-options";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import type { ComposerTriggerMatch } from "./detect-composer-trigger";
import { useComposerMenuActions } from "./use-composer-menu-actions";

/**
 * The pause in typing before resources are searched.
 */
const RESOURCE_DELAY_MS = 150;

const ADD_FILES: ComposerAction = {
  type: "add",
  addActionKind: "files",
  name: "Add files",
  description: "Attach files from this computer",
};

/** The kinds of entries that a composer offers. */
export interface OfferedEntries {
  readonly canAddFiles: boolean;
  readonly usageEnabled: boolean;
  readonly includeAudienceMentions: boolean;
  readonly mentionsOnly: boolean;
  readonly includeAgentMention: boolean;
  readonly includePeople: boolean;
}

/** The entries of a composer's menu for the text that opened it, the best ones first. */
export function useMenuEntries(match: ComposerTriggerMatch | null, offered: OfferedEntries) {
  const { canAddFiles, usageEnabled, mentionsOnly, includeAgentMention } = offered;
  const isMention = match?.trigger === "@";
  const query = match?.query ?? "";
  const typed = query.trim();
  const settledQuery = useDebouncedValue(query, RESOURCE_DELAY_MS);
  const searched = isMention && !mentionsOnly ? settledQuery : "";
  // Resources count only when they were searched for exactly the present text. After "pl" grows to
  // "pla", searched is still "pl", so they are left out and the menu counts as loading until the
  // pause is over.
  const isSettled = typed !== "" && query === searched;
  const hasPeople = isMention && offered.includePeople;
  const found = useComposerMenuActions({
    includePeople: hasPeople,
    includeAudienceMentions: hasPeople && offered.includeAudienceMentions,
    includeSkills: isMention && !mentionsOnly,
    peopleQuery: isMention ? query : "",
    resourceQuery: searched,
    usageEnabled,
  });
  const isWaiting = isMention && !mentionsOnly && typed !== "" && !isSettled;

  const shown = match ? found.actions.filter(({ type }) => isOffered(type, match, mentionsOnly)) : [];
  // Resources are kept out of the ranking, so firstNamed, which an early Enter picks, is never one
  // of them.
  const named = shown.filter(
    (action) =>
      action.type !== "resource" &&
      (includeAgentMention || action.type !== "person" || action.mentionKind !== "agent"),
  );
  const ranked = rankMentionOptions(named, query, fieldsOf);
  return {
    entries: [
      ...(isMention && typed === "" && canAddFiles ? [ADD_FILES] : []),
      ...ranked,
      // Never those found for what was typed before.
      ...(isSettled ? shown.filter(({ type }) => type === "resource") : []),
    ],
    /** The best of the people, skills and commands. */
    firstNamed: ranked[0],
    isLoading: match !== null && (found.isLoading || isWaiting),
    isLoadingNames: found.isLoadingNames,
    /** The next key is about to come. */
    isTyping: query !== settledQuery,
  };
}

function isOffered(
  type: ComposerAction["type"],
  { trigger }: ComposerTriggerMatch,
  mentionsOnly: boolean,
): boolean {
  // Commands belong to "/" alone, and nothing else is offered there.
  if (trigger === "/") return type === "built_in";
  return type === "person" || (!mentionsOnly && (type === "skill" || type === "resource"));
}

/**
 * Only people have a mentionKind, so only they give the ranking a kind.
 */
function fieldsOf(action: ComposerAction) {
  const { name, description } = action;
  return action.type === "person" ? { name, description, kind: action.mentionKind } : { name, description };
}

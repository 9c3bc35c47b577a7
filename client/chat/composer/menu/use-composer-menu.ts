import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { caretTextPositionAtEnd } from "@/client/chat/composer/field/caret";
import type { ComposerAction, SkillAction } from "@/client/chat/composer/field/composer-action";
import type { TriggerRange } from "@/client/chat/composer/field/trigger-text";
import type { ResourceLink } from "@/client/core/links/resource-links";
import { rankMentionOptions } from "@/client/core/mentions/mention-options";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { actionKey } from "./action-key";
import { type ComposerTriggerMatch, detectComposerTrigger, isSameMatch } from "./detect-composer-trigger";
import { type EarlyEnter, isStillThere, pressEnter, replaceBehindCaret } from "./early-enter";
import { MENU_ID, menuOptionId } from "./menu-ids";
import { useComposerMenuActions } from "./use-composer-menu-actions";

const RESOURCE_DELAY_MS = 150;
const MENU_KEYS = ["ArrowDown", "ArrowUp", "Tab", "Enter", "Escape"];

const ADD_FILES: ComposerAction = {
  type: "add",
  addActionKind: "files",
  name: "Add files",
  description: "Attach files from this computer",
};

export interface ComposerMenuOptions {
  readonly editorRef: RefObject<HTMLElement | null>;
  readonly onChange: (value: string) => void;
  /** Sends a command that runs as soon as it is chosen. */
  readonly onSubmit: (value: string) => unknown;
  readonly onSelectSkillAction: (action: SkillAction) => void;
  readonly serializeEditor: () => string;
  readonly insertMentionToken: (range: TriggerRange, token: string) => void;
  readonly insertResourceLink: (range: TriggerRange, resource: ResourceLink, label: string) => void;
  readonly removeTriggerText: (range: TriggerRange) => void;
  readonly onSelectAddFiles?: () => void;
  readonly usageEnabled?: boolean;
  readonly includeAudienceMentions?: boolean;
  readonly mentionsOnly?: boolean;
  readonly includeAgentMention?: boolean;
  readonly includePeople?: boolean;
  readonly includeCommands?: boolean;
}

interface MenuState {
  readonly match: ComposerTriggerMatch | null;
  /** By the entry's key: entries move while searches answer. */
  readonly highlighted: string | null;
  /** What Escape closed. It stays closed until something else is typed. */
  readonly dismissed: ComposerTriggerMatch | null;
  /** Waits for the first person or skill that is found. */
  readonly earlyEnter: EarlyEnter | null;
}

const CLOSED: MenuState = { match: null, highlighted: null, dismissed: null, earlyEnter: null };
/** A name that is being typed. Behind several words the sign hardly calls anybody. */
const ONE_WORD = /^\S+$/;

/**
 * The menu of what can be put into a message. "@" and "/" open it, or the button beside the input. The focus stays in
 * the input, which hands it keys and tells it when the caret moved.
 */
export function useComposerMenu({
  editorRef,
  onChange,
  onSubmit,
  onSelectSkillAction,
  serializeEditor,
  insertMentionToken,
  insertResourceLink,
  removeTriggerText,
  onSelectAddFiles,
  usageEnabled = false,
  includeAudienceMentions = true,
  mentionsOnly = false,
  includeAgentMention = true,
  includePeople = true,
  includeCommands = true,
}: ComposerMenuOptions) {
  const [{ match, highlighted, earlyEnter }, setState] = useState(CLOSED);
  const latest = useRef(CLOSED);
  const valueAtButton = useRef("");

  const isMention = match?.trigger === "@";
  const query = match?.query ?? "";
  const typed = query.trim();
  const settledQuery = useDebouncedValue(query, RESOURCE_DELAY_MS);
  const searched = isMention && !mentionsOnly ? settledQuery : "";
  const isSettled = typed !== "" && query === searched;
  const hasPeople = isMention && includePeople;
  const found = useComposerMenuActions({
    includePeople: hasPeople,
    includeAudienceMentions: hasPeople && includeAudienceMentions,
    includeSkills: isMention && !mentionsOnly,
    peopleQuery: isMention ? query : "",
    resourceQuery: isMention && !mentionsOnly ? searched : "",
    usageEnabled,
  });
  const isWaiting = isMention && !mentionsOnly && typed !== "" && !isSettled;
  const isLoading = match !== null && (found.isLoading || isWaiting);

  const shown = match ? found.actions.filter(({ type }) => isOffered(type, match, mentionsOnly)) : [];
  const named = shown.filter(
    (action) =>
      action.type !== "resource" &&
      (includeAgentMention || action.type !== "person" || action.mentionKind !== "agent"),
  );
  const ranked = rankMentionOptions(named, query, fieldsOf);
  const filteredActions = [
    ...(isMention && typed === "" && onSelectAddFiles ? [ADD_FILES] : []),
    ...ranked,
    // Never those found for what was typed before.
    ...(isSettled ? shown.filter(({ type }) => type === "resource") : []),
  ];
  const isShown = match !== null && (filteredActions.length > 0 || isLoading);
  const highlightedIndex = filteredActions.findIndex((action) => actionKey(action) === highlighted);
  const selectedIndex = highlightedIndex === -1 ? 0 : highlightedIndex;

  const change = (state: MenuState) => {
    latest.current = state;
    setState(state);
  };
  /** Changes nothing where nothing is new: even a state that stays has the menu drawn again, with every key. */
  const open = (next: ComposerTriggerMatch | null) => {
    const { match, dismissed } = latest.current;
    if (next && isSameMatch(next, dismissed)) return;
    if (isSameMatch(next, match) && !dismissed) return;
    change({ ...CLOSED, match: next });
  };
  const close = () => change(CLOSED);

  const updateMatch = () => {
    const editor = editorRef.current;
    if (!editor || (match?.fromButton && serializeEditor() === valueAtButton.current)) return;
    const now = latest.current;
    if (now.earlyEnter && now.match && isStillThere(now.match)) return;
    open(detectComposerTrigger(editor, { allowCommands: includeCommands && !mentionsOnly }));
  };

  const selectAction = (action: ComposerAction) => {
    if (!match) return;
    switch (action.type) {
      case "add":
        removeTriggerText(match);
        onChange(serializeEditor());
        onSelectAddFiles?.();
        break;
      case "person":
        insertMentionToken(match, action.mentionToken);
        break;
      case "resource":
        insertResourceLink(match, action.resource, action.name);
        break;
      case "skill":
        removeTriggerText(match);
        onSelectSkillAction(action);
        break;
      case "built_in": {
        const { textNode, start, end, trigger } = match;
        textNode.replaceData(start, end - start, trigger + action.name);
        const value = serializeEditor().trim();
        onChange(value);
        close();
        // The owner has the new value by then. What fails there is told there.
        setTimeout(() => void Promise.resolve(onSubmit(value)).catch(() => undefined));
        return;
      }
    }
    onChange(serializeEditor());
    close();
  };

  const handleKeyDown = (event: KeyboardEvent): boolean => {
    const isArrow = event.key === "ArrowDown" || event.key === "ArrowUp";
    if (!match || (isArrow && (event.altKey || event.metaKey || event.ctrlKey))) return false;
    // It has just closed and handed the key on.
    if (!latest.current.match) return false;
    if (match.fromButton && !MENU_KEYS.includes(event.key)) {
      close();
      return false;
    }
    if (event.key === "Escape") {
      if (!isShown) return false;
      event.preventDefault();
      change({ ...CLOSED, dismissed: match.fromButton ? null : match });
      return true;
    }
    const selected = filteredActions[selectedIndex];
    if (!selected) {
      const isEarly =
        event.key === "Enter" && !event.shiftKey && isMention && found.isLoadingNames && ONE_WORD.test(query);
      if (!isEarly) return false;
      event.preventDefault();
      const { ctrlKey, metaKey } = event;
      if (!event.repeat) {
        const isRepeated = earlyEnter !== null;
        change({
          ...latest.current,
          earlyEnter: { value: serializeEditor(), ctrlKey, metaKey, isRepeated },
        });
      }
      return true;
    }
    if (isArrow) {
      const step = event.key === "ArrowDown" ? 1 : -1;
      const next = filteredActions.at((selectedIndex + step) % filteredActions.length) ?? selected;
      change({ ...latest.current, highlighted: actionKey(next) });
    } else if (event.key === "Tab" || event.key === "Enter") {
      selectAction(selected);
    } else {
      return false;
    }
    event.preventDefault();
    return true;
  };

  const settleEarlyEnter = useEffectEvent((key: EarlyEnter) => {
    const editor = editorRef.current;
    const [first] = ranked;
    if (!editor) return;
    const isWriting = document.activeElement === editor;
    // Nothing was added since.
    const isComplete = isWriting && serializeEditor() === key.value;
    if (match && first && isWriting) {
      replaceBehindCaret(match, () => selectAction(first));
      // Goes on once the owner has the new value.
      if (key.isRepeated && isComplete) {
        change({ ...CLOSED, earlyEnter: { ...key, value: serializeEditor() } });
      }
      return;
    }
    change({ ...CLOSED, dismissed: match });
    if (isComplete) pressEnter(editor, key);
  });
  const isFound = ranked.length > 0 || !found.isLoadingNames;
  useEffect(() => {
    if (earlyEnter && isFound) settleEarlyEnter(earlyEnter);
  }, [earlyEnter, isFound]);

  const toggleButtonMenu = () => {
    const editor = editorRef.current;
    if (!editor) return;
    if (match?.fromButton || (isShown && isMention)) {
      if (match.fromButton) close();
      editor.focus();
      return;
    }
    const position = caretTextPositionAtEnd(editor);
    if (!position) return;
    const { textNode, offset } = position;
    valueAtButton.current = serializeEditor();
    const opened = {
      trigger: "@",
      query: "",
      textNode,
      start: offset,
      end: offset,
      fromButton: true,
    } as const;
    change({ ...CLOSED, match: opened });
  };

  return {
    isOpen: match !== null,
    isLoading,
    isTyping: query !== settledQuery,
    activeTrigger: match?.trigger,
    showResourceSearchHint: isMention && !match.fromButton && typed === "" && !mentionsOnly,
    filteredActions,
    selectedIndex,
    selectAction,
    handleKeyDown,
    updateMatch,
    listId: isShown ? MENU_ID : undefined,
    optionId: isShown && filteredActions.length > 0 ? menuOptionId(selectedIndex) : undefined,
    toggleButtonMenu,
    closeButtonMenu: () => {
      if (match?.fromButton) close();
    },
  };
}

function isOffered(
  type: ComposerAction["type"],
  { trigger }: ComposerTriggerMatch,
  mentionsOnly: boolean,
): boolean {
  if (trigger === "/") return type === "built_in";
  return type === "person" || (!mentionsOnly && (type === "skill" || type === "resource"));
}

function fieldsOf(action: ComposerAction) {
  const { name, description } = action;
  return action.type === "person" ? { name, description, kind: action.mentionKind } : { name, description };
}

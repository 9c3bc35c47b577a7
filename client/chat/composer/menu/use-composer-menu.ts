/*
 * Runs the menu that completes a name or command while the focus stays in the text field. The
 * field reports caret moves to updateMatch, which stores the text being completed; useMenuEntries
 * turns that match into entries, and handleKeyDown moves through them or hands one to
 * selectAction, which edits the field and closes the menu. Enter pressed before a name has arrived
 * is kept as earlyEnter and settled by an effect once the search finds one or ends. Rendering uses
 * the drawn state, while handlers ask state.now() where an earlier event may already have changed
 * it.
 */
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef } from "react";
import { caretTextPositionAtEnd } from "@/client/chat/composer/field/caret";
import type { ComposerAction, SkillAction } from "@/client/chat/composer/field/composer-action";
import type { TriggerRange } from "@/client/chat/composer/field/trigger-text";
import type { ResourceLink } from "@/client/core/links/resource-links";
import { actionKey } from "./action-key";
import { detectComposerTrigger } from "./detect-composer-trigger";
import { type EarlyEnter, isStillThere, pressEnter, replaceBehindCaret } from "./early-enter";
import { MENU_ID, menuOptionId } from "./menu-ids";
import { useMenuEntries } from "./use-menu-entries";
import { useMenuState } from "./use-menu-state";

/**
 * A menu opened by the button survives these keys; another key closes it and goes on to the field.
 */
const MENU_KEYS = ["ArrowDown", "ArrowUp", "Tab", "Enter", "Escape"];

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
  /**
   * Its mere presence puts "Add files" into the "@" menu while nothing is typed behind the sign.
   */
  readonly onSelectAddFiles?: () => void;
  readonly usageEnabled?: boolean;
  readonly includeAudienceMentions?: boolean;
  /**
   * Leaves out skills, resources and commands, even where includeCommands is true.
   */
  readonly mentionsOnly?: boolean;
  readonly includeAgentMention?: boolean;
  readonly includePeople?: boolean;
  readonly includeCommands?: boolean;
}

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
  const state = useMenuState();
  const { match, highlighted, earlyEnter } = state.drawn;
  // The field's text when the button opened the menu, so that a caret move can be told from
  // typing.
  const valueAtButton = useRef("");
  const { entries, firstNamed, isLoading, isLoadingNames, isTyping } = useMenuEntries(match, {
    canAddFiles: onSelectAddFiles !== undefined,
    usageEnabled,
    includeAudienceMentions,
    mentionsOnly,
    includeAgentMention,
    includePeople,
  });
  const isMention = match?.trigger === "@";
  const query = match?.query ?? "";
  // A match without entries or a running search is open but not shown, and Escape is then left to
  // others.
  const isShown = match !== null && (entries.length > 0 || isLoading);
  // Looked up by key because entries shift as results arrive. A highlight that is unset or gone
  // falls back to the first entry.
  const highlightedIndex = entries.findIndex((action) => actionKey(action) === highlighted);
  const selectedIndex = highlightedIndex === -1 ? 0 : highlightedIndex;

  const updateMatch = () => {
    const editor = editorRef.current;
    // The button's menu has no sign in the text to detect, so detection would close it on a mere
    // caret move. It waits until the text differs.
    if (!editor || (match?.fromButton && serializeEditor() === valueAtButton.current)) return;
    const now = state.now();
    // Following a new match would clear the waiting Enter, so the old match is kept as long as its
    // text is still there.
    if (now.earlyEnter && now.match && isStillThere(now.match)) return;
    state.follow(detectComposerTrigger(editor, { allowCommands: includeCommands && !mentionsOnly }));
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
        // The range includes the sign, which is why it is written again: "/us" from 0 to 3 becomes
        // "/usage" for a command named "usage".
        textNode.replaceData(start, end - start, trigger + action.name);
        const value = serializeEditor().trim();
        onChange(value);
        state.reset();
        // The owner has the new value by then. What fails there is told there.
        setTimeout(() => void Promise.resolve(onSubmit(value)).catch(() => undefined));
        return;
      }
    }
    onChange(serializeEditor());
    state.reset();
  };

  const handleKeyDown = (event: KeyboardEvent): boolean => {
    const isArrow = event.key === "ArrowDown" || event.key === "ArrowUp";
    if (!match || (isArrow && (event.altKey || event.metaKey || event.ctrlKey))) return false;
    // It has just closed and handed the key on.
    if (!state.now().match) return false;
    if (match.fromButton && !MENU_KEYS.includes(event.key)) {
      state.reset();
      return false;
    }
    if (event.key === "Escape") {
      if (!isShown) return false;
      event.preventDefault();
      // The dismissed match keeps follow from opening the menu again for the same text. The
      // button's menu has no typed text to remember.
      state.reset({ dismissed: match.fromButton ? null : match });
      return true;
    }
    const selected = entries[selectedIndex];
    if (!selected) {
      // Only a plain Enter behind one word waits, and only while names load. Otherwise the key is
      // handed back to the field.
      const isEarly =
        event.key === "Enter" && !event.shiftKey && isMention && isLoadingNames && ONE_WORD.test(query);
      if (!isEarly) return false;
      event.preventDefault();
      const { ctrlKey, metaKey } = event;
      // A held key is swallowed but not recorded, so that only a second separate press counts as
      // repeated.
      if (!event.repeat) {
        const isRepeated = earlyEnter !== null;
        state.change({ earlyEnter: { value: serializeEditor(), ctrlKey, metaKey, isRepeated } });
      }
      return true;
    }
    if (isArrow) {
      const step = event.key === "ArrowDown" ? 1 : -1;
      // Wraps at both ends. With three entries, down from 2 gives 3 % 3 = 0, and up from 0 gives
      // -1, which at() reads as the last.
      const next = entries.at((selectedIndex + step) % entries.length) ?? selected;
      state.change({ highlighted: actionKey(next) });
    } else if (event.key === "Tab" || event.key === "Enter") {
      selectAction(selected);
    } else {
      return false;
    }
    event.preventDefault();
    return true;
  };

  // As an effect event it sees the latest match and entries without making the effect below run
  // again whenever they change.
  const settleEarlyEnter = useEffectEvent((key: EarlyEnter) => {
    const editor = editorRef.current;
    if (!editor) return;
    const isWriting = document.activeElement === editor;
    // Nothing was added since.
    const isComplete = isWriting && serializeEditor() === key.value;
    if (match && firstNamed && isWriting) {
      replaceBehindCaret(match, () => selectAction(firstNamed));
      // Goes on once the owner has the new value.
      if (key.isRepeated && isComplete) {
        // selectAction has just cleared the waiting key. Putting it back as a new object with the
        // new text runs the effect again, now without a match, so the second Enter reaches
        // pressEnter.
        state.reset({ earlyEnter: { ...key, value: serializeEditor() } });
      }
      return;
    }
    // Closes before the key is passed on, so that handleKeyDown would find no match and let it
    // through. Text changed meanwhile, or a lost focus, drops the key.
    state.reset({ dismissed: match });
    if (isComplete) pressEnter(editor, key);
  });
  const isFound = firstNamed !== undefined || !isLoadingNames;
  useEffect(() => {
    if (earlyEnter && isFound) settleEarlyEnter(earlyEnter);
  }, [earlyEnter, isFound]);

  const toggleButtonMenu = () => {
    const editor = editorRef.current;
    if (!editor) return;
    // A menu opened by typing "@" stays open here and only gets the focus back; the button closes
    // just its own.
    if (match?.fromButton || (isShown && isMention)) {
      if (match.fromButton) state.reset();
      editor.focus();
      return;
    }
    const position = caretTextPositionAtEnd(editor);
    if (!position) return;
    const { textNode, offset } = position;
    valueAtButton.current = serializeEditor();
    // Start and end are equal, so choosing an entry replaces none of the text already written.
    const opened = {
      trigger: "@",
      query: "",
      textNode,
      start: offset,
      end: offset,
      fromButton: true,
    } as const;
    state.reset({ match: opened });
  };

  return {
    isOpen: match !== null,
    isLoading,
    isTyping,
    activeTrigger: match?.trigger,
    showResourceSearchHint: isMention && !match.fromButton && query.trim() === "" && !mentionsOnly,
    filteredActions: entries,
    selectedIndex,
    selectAction,
    handleKeyDown,
    updateMatch,
    listId: isShown ? MENU_ID : undefined,
    optionId: isShown && entries.length > 0 ? menuOptionId(selectedIndex) : undefined,
    toggleButtonMenu,
    // Leaves a menu alone that was opened by typing.
    closeButtonMenu: () => {
      if (match?.fromButton) state.reset();
    },
  };
}

import { type KeyboardEvent, type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { useFocusUntilDisabled } from "@/client/kit/focus-until-disabled";
import { NO_TAG, nextTag, previousTag, tagAfterRemoval } from "./tag-navigation";

/** The key code of every key that an input method takes for itself; not all browsers say so otherwise. */
const COMPOSITION_KEY_CODE = 229;

export interface TagsInputItem {
  value: string;
  label: string;
}

export interface TagsOptions {
  value: readonly TagsInputItem[];
  /** Called with the new list. An answer of false, or a promise of it, keeps the typed text after an add. */
  onValueChange: (values: string[]) => unknown;
  inputValue: string;
  setInputValue: (text: string) => void;
  maxItems?: number | undefined;
  minItems?: number | undefined;
  /** Lets Enter add the typed text. */
  allowsNewTags?: boolean | undefined;
  /** Answers why the typed text can't be added, or nothing. */
  onValidate?: ((text: string) => string | null | undefined) | undefined;
  disabled?: boolean | undefined;
  dir?: string | undefined;
  /** Runs first for every key; when it stops the event, the key does nothing here. */
  onKeyDown?: ((event: KeyboardEvent<HTMLInputElement>) => void) | undefined;
}

/** What keys and clicks do to the tags of a `TagsInput`. */
export function useTags(
  field: RefObject<HTMLInputElement | null>,
  {
    value,
    onValueChange,
    inputValue,
    setInputValue,
    maxItems = Number.POSITIVE_INFINITY,
    minItems = 0,
    allowsNewTags = false,
    onValidate,
    disabled = false,
    dir,
    onKeyDown,
  }: TagsOptions,
) {
  const [chosenTag, setActiveTag] = useState(NO_TAG);
  const [message, setMessage] = useState<string>();
  const count = value.length;
  const isFull = count >= maxItems;
  const isRemovable = !disabled && count > minItems;
  // The caller may have taken the active tag away.
  const activeTag = chosenTag < count ? chosenTag : NO_TAG;
  const hasActiveTag = activeTag !== NO_TAG;
  const keepFocus = useFocusAfterChange(field, count);

  const remove = (index: number) => {
    if (isRemovable) onValueChange(value.filter((_, other) => other !== index).map((tag) => tag.value));
  };

  const add = (text: string) => {
    const texts = value.map((tag) => tag.value);
    return texts.includes(text) || isFull ? false : onValueChange([...texts, text]);
  };

  const addTypedText = async (input: HTMLInputElement) => {
    const refusal = onValidate?.(inputValue) || undefined;
    setMessage(refusal);
    if (refusal) return;
    const answer = await add(inputValue);
    // By now the next text may stand there.
    if (answer !== false && input.value === inputValue) setInputValue("");
  };

  const removeByKey = ({ selectionStart, selectionEnd, value: text }: HTMLInputElement) => {
    if (hasActiveTag) {
      remove(activeTag);
      setActiveTag(tagAfterRemoval(activeTag, count));
    } else if (selectionStart === 0 && selectionEnd === text.length) {
      remove(count - 1);
    }
  };

  const handleKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    onKeyDown?.(event);
    const isComposing = event.nativeEvent.isComposing || event.keyCode === COMPOSITION_KEY_CODE;
    if (event.isPropagationStopped() || isComposing) return;
    const input = event.currentTarget;

    switch (event.key) {
      case "ArrowLeft":
      case "ArrowRight": {
        event.stopPropagation();
        const leadsToField = (event.key === "ArrowRight") !== (dir === "rtl");
        if (leadsToField) {
          if (hasActiveTag) setActiveTag(nextTag(activeTag, count));
        } else if (hasActiveTag || input.selectionStart === 0) {
          setActiveTag(previousTag(activeTag, count));
        }
        return;
      }
      case "Backspace":
      case "Delete":
        event.stopPropagation();
        if (count > 0) removeByKey(input);
        return;
      case "Escape":
        event.stopPropagation();
        setActiveTag(hasActiveTag ? NO_TAG : count - 1);
        return;
      case "Enter":
        if (!allowsNewTags) return;
        event.stopPropagation();
        if (inputValue.trim() === "") return;
        event.preventDefault();
        void addTypedText(input);
    }
  };

  return {
    activeTag,
    hasActiveTag,
    isFull,
    isRemovable,
    message,
    handleKeyDown,
    leaveTags: () => setActiveTag(NO_TAG),
    type: (text: string) => {
      setMessage(undefined);
      setInputValue(text);
    },
    removeByButton: (index: number, hadFocus: boolean) => {
      if (hadFocus) keepFocus();
      remove(index);
    },
  };
}

/**
 * Hands the focus on where it would get lost: a full list disables the field, and a tag that goes takes its button
 * along. Answers what to call before the latter.
 */
function useFocusAfterChange(field: RefObject<HTMLInputElement | null>, count: number): () => void {
  const returnsToField = useRef(false);
  const hadFocus = useEffectEvent(useFocusUntilDisabled(field));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the number of tags is what moves the focus.
  useLayoutEffect(() => {
    const input = field.current;
    if (returnsToField.current) input?.focus();
    returnsToField.current = false;
    if (input?.disabled && hadFocus()) {
      const buttons = input.parentElement?.querySelectorAll<HTMLElement>("[data-slot=badge] button");
      if (buttons) [...buttons].at(-1)?.focus();
    }
  }, [field, count]);

  return () => {
    returnsToField.current = true;
  };
}

/*
 * Draws a list of values as tags, the text field behind them and a message below, and connects
 * their events to `useTags`. The caller owns the list and the text; the hook holds the active tag
 * and the message. Keys and clicks go to the hook, which reports a new list through
 * `onValueChange`, and the tags change once it comes back as `value`. An active tag is only
 * marked: the focus stays in the field, which goes on receiving the keys.
 */
import {
  type ComponentProps,
  type FocusEvent,
  type MouseEvent,
  type ReactElement,
  useId,
  useRef,
} from "react";
import { cn } from "@/client/kit/cn";
import { Input, type InputProps } from "./input";
import { Tag } from "./tag";
import { type TagsOptions, useTags } from "./use-tags";

export type { TagsInputItem } from "./use-tags";

/**
 * Names that the options share with a `div`, such as `onKeyDown`, take the options' type. That
 * handler is therefore called for keys in the field, not for those pressed on a remove button.
 */
export interface TagsInputProps
  extends TagsOptions,
    Omit<ComponentProps<"div">, keyof TagsOptions | "children"> {
  placeholder?: string | undefined;
  /**
   * Sets tags and field to one height, `h-6` for `sm` and `h-7` for `md`, so that a row stays
   * even.
   */
  size?: "sm" | "md";
  /** Wraps the text field, for a list that is searched from it. */
  renderField?: ((field: ReactElement<InputProps>) => ReactElement) | undefined;
}

/** A list of short values as tags with a text field after them, worked by keyboard alone if need be. */
export function TagsInput({
  value,
  onValueChange,
  inputValue,
  setInputValue,
  maxItems,
  minItems,
  allowsNewTags,
  onValidate,
  disabled = false,
  dir,
  onKeyDown,
  placeholder,
  size = "md",
  renderField = (field) => field,
  className,
  onMouseDown,
  onBlur,
  ...props
}: TagsInputProps) {
  const messageId = useId();
  const field = useRef<HTMLInputElement>(null);
  const tags = useTags(field, {
    ...{ value, onValueChange, inputValue, setInputValue, maxItems, minItems },
    ...{ allowsNewTags, onValidate, disabled, dir, onKeyDown },
  });
  const { hasActiveTag, message } = tags;

  // A press in the field itself is left to the browser, which places the caret; the field's click
  // handler then leaves the tags. Elsewhere the default would take the focus away from the field.
  // Presses on a remove button don't get here, as `Tag` stops them.
  const handleMouseDown = (event: MouseEvent<HTMLDivElement>) => {
    onMouseDown?.(event);
    if (event.target === field.current) return;
    // A press beside the text field is meant for it.
    event.preventDefault();
    tags.leaveTags();
    field.current?.focus();
  };

  // React lets blur bubble, so this also runs when the focus moves between the field and a remove
  // button. Only a target outside the box, or none, ends the active tag.
  const handleBlur = (event: FocusEvent<HTMLDivElement>) => {
    onBlur?.(event);
    // Its ring would say that keys still go to the tag.
    if (!event.currentTarget.contains(event.relatedTarget)) tags.leaveTags();
  };

  // While a tag is active the field is read-only rather than disabled, since a disabled one would
  // lose the focus and the keys. The remove buttons become tab stops then, and also in a full
  // list, whose field is disabled. Tags are keyed by value, so values must be unique. With no
  // active tag the index is -1 and the status text is empty.
  return (
    <div className="grid w-full gap-1">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only hands presses to the field inside. */}
      <div
        data-slot="tags-input"
        {...props}
        dir={dir}
        onMouseDown={handleMouseDown}
        onBlur={handleBlur}
        className={cn(
          "flex w-full cursor-text flex-wrap items-center gap-1 rounded-md border border-border-strong p-[3px] shadow-button transition-[border-color] dark:bg-elevation-1",
          !hasActiveTag && !message && "focus-within:border-foreground",
          message && "border-destructive",
          disabled && "cursor-not-allowed opacity-50",
          className,
        )}
      >
        {value.map((tag, index) => (
          <Tag
            key={tag.value}
            label={tag.label}
            size={size}
            isActive={index === tags.activeTag}
            isRemovable={tags.isRemovable}
            isTabStop={hasActiveTag || tags.isFull}
            onRemove={(hadFocus) => tags.removeByButton(index, hadFocus)}
          />
        ))}
        {renderField(
          <Input
            ref={field}
            variant="unstyled"
            size={size === "sm" ? "sm" : "default"}
            tabIndex={0}
            aria-label="input tag"
            aria-invalid={message !== undefined || undefined}
            aria-describedby={message && messageId}
            analyticsId="tags-input-input"
            analyticsCategory="tags-input"
            placeholder={placeholder}
            disabled={disabled || tags.isFull}
            readOnly={hasActiveTag}
            value={inputValue}
            onChange={(event) => tags.type(event.target.value)}
            onClick={tags.leaveTags}
            onKeyDown={tags.handleKeyDown}
            className={cn(
              "field-sizing-content max-w-full flex-[1_0_auto] bg-transparent px-1.5 py-0 disabled:opacity-100 aria-invalid:outline-none",
              size === "sm" ? "h-6" : "h-7",
              hasActiveTag && "caret-transparent",
            )}
          />,
        )}
        <span role="status" className="sr-only">
          {value[tags.activeTag]?.label}
        </span>
      </div>
      {message && (
        <p id={messageId} role="alert" className="text-destructive text-sm">
          {message}
        </p>
      )}
    </div>
  );
}
TagsInput.displayName = "TagsInput";

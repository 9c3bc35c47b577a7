/*
 * Draws a styled text area that grows with its content and warns when a paste exceeds its limit.
 * Where the browser supports `field-sizing`, the styles alone set the height; elsewhere it is
 * measured by script, after a changed value and while typing.
 */
import { cva, type VariantProps } from "class-variance-authority";
import { type ClipboardEvent, type ComponentProps, useLayoutEffect, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { showWarningToast } from "@/client/kit/feedback/show-toasts";
import { mergeRefs } from "@/client/kit/merge-refs";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

/** Whether fields grow with their text by themselves. */
const supportsFieldSizing = CSS.supports("field-sizing", "content");

/**
 * By default the field stops growing at 200px and scrolls from there; `fitContent` sets no such
 * limit.
 */
export const textareaVariants = cva(
  [
    "field-sizing-content resize-none overflow-y-auto rounded-md border bg-transparent text-lg outline-none md:text-sm",
    "transition-[color,border-color,box-shadow] placeholder:text-placeholder",
    "disabled:min-h-8 disabled:cursor-not-allowed disabled:opacity-50",
    "aria-invalid:border-destructive aria-invalid:outline-2 aria-invalid:outline-destructive/30 aria-invalid:outline-solid",
  ],
  {
    variants: {
      variant: {
        default: "border-border-strong bg-elevation-1 shadow-button focus-visible:border-foreground",
        unstyled: "border-transparent shadow-none",
      },
      size: {
        default: "max-h-[200px] w-full px-3 py-2",
        fitContent: "w-full px-3 py-2",
      },
    },
    defaultVariants: { variant: "default", size: "default" },
  },
);

export interface TextareaProps
  extends ComponentProps<"textarea">,
    VariantProps<typeof textareaVariants>,
    AnalyticsProps {}

/** A field for several lines that grows with them. Draws a `textarea`. */
export function Textarea({
  variant,
  size,
  className,
  value,
  defaultValue,
  onChange,
  onPaste,
  ref,
  analyticsId: _id,
  analyticsCategory: _category,
  ...props
}: TextareaProps) {
  const element = useRef<HTMLTextAreaElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts aren't read here, they set the height.
  useLayoutEffect(() => {
    // Covers texts set from outside, such as a cleared value. As a layout effect it runs before
    // the browser paints, so the old height doesn't show.
    if (!supportsFieldSizing && element.current) resizeTextareaToContent(element.current);
  }, [value, defaultValue]);

  // An uncontrolled field keeps the same `value` and `defaultValue` while someone types, so the
  // effect above wouldn't run; the change event has to resize it.
  const resizeAndChange: TextareaProps["onChange"] = (event) => {
    resizeTextareaToContent(event.currentTarget);
    onChange?.(event);
  };

  return (
    <textarea
      data-slot="textarea"
      {...props}
      ref={mergeRefs(element, ref)}
      value={value}
      defaultValue={defaultValue}
      onChange={supportsFieldSizing ? onChange : resizeAndChange}
      onPaste={(event) => {
        // The caller goes first: if it prevents the default and handles the paste itself, the
        // warning is skipped.
        onPaste?.(event);
        tellOfCut(event);
      }}
      className={cn(textareaVariants({ variant, size }), className)}
    />
  );
}
Textarea.displayName = "Textarea";

/** Browsers leave out what a field has no room for, and say nothing. */
function tellOfCut({ currentTarget, clipboardData, defaultPrevented }: ClipboardEvent<HTMLTextAreaElement>) {
  const { maxLength, value, selectionStart, selectionEnd, readOnly } = currentTarget;
  // `maxLength` is -1 when no limit is set.
  if (maxLength < 0 || readOnly || defaultPrevented) return;
  // A text area counts a line break as one character, so `a\r\nb` must count as three, not four.
  const pasted = clipboardData.getData("text/plain").replaceAll("\r\n", "\n");
  // The event comes before the text is inserted, so `value` is still the old one, and the
  // selection will be replaced. With a limit of 10, 8 characters of which 3 are selected and 5
  // pasted make 10, which fits; 6 pasted make 11 and bring the warning.
  if (value.length - (selectionEnd - selectionStart) + pasted.length <= maxLength) return;
  const most = maxLength.toLocaleString("en");
  showWarningToast(`There is room for ${most} characters here. The end of what you pasted was left out.`);
}

/** Makes the field as tall as its text; a greatest height of its styles still holds. */
export function resizeTextareaToContent(textarea: HTMLTextAreaElement): void {
  // `scrollHeight` is never less than the present inner height, so without this reset the field
  // could grow but not shrink.
  textarea.style.height = "auto";
  // `scrollHeight` leaves out the borders, which a `border-box` height includes. With 1px borders
  // and a content of 60px, the height becomes 62px.
  const edges = textarea.offsetHeight - textarea.clientHeight;
  textarea.style.height = `${textarea.scrollHeight + edges}px`;
}

import { type Ref, useImperativeHandle, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { ListSearchInput, type ListSearchInputProps } from "./list-search-input";

export interface ExpandingSearchInputHandle {
  /** Opens the field and puts the caret in it. */
  focus: () => void;
}

/** From where on there is always room for the field. */
const ROOM = {
  window: { field: "max-lg:hidden", button: "lg:hidden" },
  /** By the width of the nearest `@container`. */
  toolbar: { field: "@max-3xl:hidden", button: "@3xl:hidden" },
};

export interface ExpandingSearchInputProps
  extends Pick<
    ListSearchInputProps,
    "onSearch" | "isLoading" | "initialValue" | "placeholder" | "analyticsId" | "analyticsCategory"
  > {
  /** Of the button that opens the field: "Search automations". */
  label: string;
  roomBy?: keyof typeof ROOM;
  ref?: Ref<ExpandingSearchInputHandle>;
}

/** The search field of lists, a button where there is no room for it and nothing is searched for. */
export function ExpandingSearchInput({
  label,
  roomBy = "window",
  initialValue = "",
  placeholder = `${label}...`,
  analyticsId = "search-input",
  analyticsCategory,
  ref,
  ...props
}: ExpandingSearchInputProps) {
  const [isExpanded, setIsExpanded] = useState(initialValue !== "");
  const field = useRef<HTMLInputElement>(null);

  const open = () => {
    // Before it has room it can't take the focus.
    flushSync(() => setIsExpanded(true));
    field.current?.focus();
  };
  useImperativeHandle(ref, () => ({ focus: open }));

  return (
    <>
      {!isExpanded && (
        <Button
          variant="secondary"
          size="iconCompact"
          aria-label={label}
          analyticsId={`${analyticsId}-expand`}
          analyticsCategory={analyticsCategory}
          onClick={open}
          className={ROOM[roomBy].button}
        >
          <Icon name="IconMagnifyingGlass" size={14} />
        </Button>
      )}
      <ListSearchInput
        {...props}
        ref={field}
        initialValue={initialValue}
        placeholder={placeholder}
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        focusOnCmdF={false}
        onBlur={({ currentTarget }) => setIsExpanded(currentTarget.value !== "")}
        className={cn(!isExpanded && ROOM[roomBy].field)}
      />
    </>
  );
}

import { useId, useLayoutEffect, useMemo, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { type DescriptionFormat, parseEventDescription } from "./parse-event-description";

interface CalendarEventDescriptionProps {
  readonly description: string;
  readonly format: DescriptionFormat;
}

/** The description of an event: six lines, and the rest on demand. */
export function CalendarEventDescription({ description, format }: CalendarEventDescriptionProps) {
  const id = useId();
  const block = useRef<HTMLDivElement>(null);
  const text = useRef<HTMLDivElement>(null);
  const [isExpanded, setIsExpanded] = useState(false);
  const [overflows, setOverflows] = useState(false);
  const { content, keepsWhiteSpace } = useMemo(
    () => parseEventDescription(description, format),
    [description, format],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: another description has another height.
  useLayoutEffect(() => {
    const element = text.current;
    if (element && !isExpanded) setOverflows(element.scrollHeight > element.clientHeight + 1);
  }, [description, isExpanded]);

  const collapse = () => {
    setIsExpanded(false);
    // The end of a long text is where its beginning no longer shows.
    requestAnimationFrame(() => block.current?.scrollIntoView({ block: "nearest" }));
  };
  return (
    <div ref={block}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only notices that a link of its own has the focus. */}
      <div
        ref={text}
        id={id}
        data-slot="calendar-event-description-content"
        className={cn(
          "wrap-anywhere",
          keepsWhiteSpace && "whitespace-pre-wrap",
          !isExpanded && "line-clamp-6",
        )}
        // A link that the keyboard reaches must be seen.
        onFocus={() => overflows && setIsExpanded(true)}
      >
        {content}
      </div>
      {(overflows || isExpanded) && (
        <div
          data-slot="calendar-event-description-footer"
          className={cn(
            isExpanded && "sticky bottom-0 -mx-4 mt-1 border-border border-t bg-popover px-4 py-1.5",
          )}
        >
          <Button
            variant="link"
            size="fitContent"
            aria-controls={id}
            aria-expanded={isExpanded}
            analyticsId="toggle-description"
            analyticsCategory="canvas-topbar-calendar-event"
            className="text-xs"
            onClick={() => (isExpanded ? collapse() : setIsExpanded(true))}
          >
            {isExpanded ? "Show less" : "Show more"}
          </Button>
        </div>
      )}
    </div>
  );
}

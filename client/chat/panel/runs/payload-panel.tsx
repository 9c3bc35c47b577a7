import { formatPayload } from "@/client/core/format/format-payload";
import { cn } from "@/client/kit/cn";

interface PayloadPanelProps {
  /** Which the button that opens it refers to. */
  readonly id: string;
  readonly isOpen: boolean;
  readonly label: string;
  readonly payload: string;
  readonly className: string;
}

/** Shows the data that started an automation's run, as it came in. It is only read while the panel is open. */
export function PayloadPanel({ id, isOpen, label, payload, className }: PayloadPanelProps) {
  return (
    <div id={id} hidden={!isOpen} className="max-w-full">
      {isOpen && (
        <section
          aria-label={label}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: a long text is scrolled by keys too.
          tabIndex={0}
          className={cn("posthog-sensitive overflow-auto rounded-lg p-3 font-mono text-xs", className)}
        >
          {formatPayload(payload)}
        </section>
      )}
    </div>
  );
}

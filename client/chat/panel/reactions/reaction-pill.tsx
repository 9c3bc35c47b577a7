import type { ButtonProps } from "@/client/kit/buttons/button";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import type { ReactionEntry } from "./reactions";
import type { ReactionState } from "./use-message-reactions";

interface ReactionPillProps
  extends Pick<ReactionEntry, "emoji" | "count" | "active">,
    Omit<ButtonProps, "children" | "className" | "onClick" | "variant" | "size"> {
  readonly state: ReactionState;
}

/** An emoji and how many people chose it; a click joins them or leaves them. Draws a `button`. */
export function ReactionPill({ state, emoji, count, active, ...props }: ReactionPillProps) {
  return (
    <Button
      {...props}
      variant="ghost"
      size="xs"
      aria-label={`${emoji} (${count})`}
      aria-pressed={active}
      disabled={!state.canReact || state.isPending}
      // Who reacted stands in its tooltip, for those too who can't.
      focusableWhenDisabled={!state.canReact}
      analyticsId="message-reaction-pill"
      analyticsCategory="canvas-chat"
      onClick={() => void state.toggle(emoji)}
      className={cn(
        "gap-1 rounded-full border border-border px-2 tabular-nums",
        "disabled:pointer-events-auto disabled:opacity-100 aria-disabled:pointer-events-auto aria-disabled:opacity-100",
        active && "border-main-300 bg-main-50 text-main-700 hover:bg-main-100",
      )}
    >
      <span className="text-sm">{emoji}</span>
      {count}
    </Button>
  );
}

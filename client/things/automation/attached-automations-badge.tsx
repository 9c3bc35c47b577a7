/*
 * Shows on a canvas that automations are attached to it. The list on the canvas decides
 * everything: when empty nothing is drawn, with one entry the label carries its name, with more it
 * carries their number. The decorative variant ends at a labelled icon, while the interactive one
 * wraps the same icon in a button whose popover lists a link for each automation.
 */
import type { AttachedAgent, Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";

const CARD_GAP_PX = 6;

interface AttachedAutomationsBadgeProps {
  /**
   * Only this one field is read, so a caller can pass a bare object with the list instead of a
   * whole canvas.
   */
  readonly canvas: Pick<Canvas, "attached_agents">;
  readonly className?: string;
  /** A decorative one stands where the canvas's own link is, and leads nowhere. */
  readonly variant?: "interactive" | "decorative";
}

/** Marks a canvas on which automations work, and leads to them. Nothing for any other canvas. */
export function AttachedAutomationsBadge({
  canvas: { attached_agents: automations = [] },
  className,
  variant = "interactive",
}: AttachedAutomationsBadgeProps) {
  // An empty or missing list leaves `first` undefined, which ends the drawing here; below this
  // point there is at least one automation.
  const [first] = automations;
  if (!first) return null;
  // Decides two things: whether the label gives a name or a number, and whether the links tell
  // their chats. With one automation the label is "View Attached Automation Launch digest", with
  // two "View 2 Attached Automations".
  const isOnly = automations.length === 1;
  // A link must not contain a button or another link, so this variant returns a plain icon. Its
  // label is then the only text that tells what it means.
  if (variant === "decorative") {
    return (
      <Icon
        name="IconPlayCircle"
        aria-label={
          isOnly ? `Attached Automation ${first.name}` : `${automations.length} Attached Automations`
        }
        className={cn("shrink-0 text-icon-stroke", className)}
      />
    );
  }
  // The card opens on hover as well as by press, so the links can be reached without a mouse. The
  // icon button has no text of its own and depends on its `aria-label`.
  return (
    <Popover>
      <PopoverTrigger
        openOnHover
        {...HOVER_CARDS.mark}
        render={
          <Button
            variant="ghost"
            size="iconCompact"
            aria-label={
              isOnly
                ? `View Attached Automation ${first.name}`
                : `View ${automations.length} Attached Automations`
            }
            analyticsId="view-attached-agents"
            analyticsCategory="canvas-navigation"
            className={cn("text-icon-stroke", className)}
          />
        }
      >
        <Icon name="IconPlayCircle" />
      </PopoverTrigger>
      <PopoverContent sideOffset={CARD_GAP_PX} className="w-max max-w-64 p-1">
        <ul>
          {automations.map((automation) => (
            <li key={automation.id}>
              <AutomationLink automation={automation} showChat={!isOnly} />
            </li>
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  );
}

interface AutomationLinkProps {
  readonly automation: AttachedAgent;
  /** Of several automations the chat tells which one does what. */
  readonly showChat: boolean;
}

function AutomationLink({ automation, showChat }: AutomationLinkProps) {
  // The chat's title falls back to "Chat" with `||`, so an empty title is replaced just like a
  // missing one. Both texts are cut off where the card has no more room.
  return (
    <AppLink
      to="/agents/$agentId"
      params={{ agentId: automation.id }}
      unstyled
      analyticsId="open-attached-agent"
      analyticsCategory="canvas-navigation"
      className="posthog-sensitive flex flex-col gap-0.5 rounded-md px-2 py-1.5 outline-none hover:bg-accent focus-visible:bg-accent"
    >
      <span className="flex items-center gap-2">
        <Icon name="IconPlayCircle" className="shrink-0 text-icon-stroke" />
        <span className="truncate">{automation.name}</span>
      </span>
      {showChat && (
        <span className="flex items-center gap-2 text-secondary-foreground text-xs">
          <Icon name="IconBubble2" size={12} className="mx-0.5 shrink-0" />
          <span className="truncate">{automation.target_chat_title || "Chat"}</span>
        </span>
      )}
    </AppLink>
  );
}

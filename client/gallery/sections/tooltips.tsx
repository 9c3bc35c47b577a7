/*
 * Shows tooltips by content, side and length, one that stays open, a hover card, and tooltips
 * named by attributes. All of it is static: the view holds no state, and opening and closing is
 * left to the controls. The shortcuts come from the shared bindings, so the gallery shows the keys
 * that are defined there.
 */
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/**
 * Long enough to show how a tooltip deals with more text than fits a short label.
 */
const long =
  "Only admins can change who may join. Ask one of them, or invite people to this canvas alone: they see nothing else.";

/**
 * `as const` keeps the four sides as literal types, which `side` can take; a plain array would
 * give strings. The open tooltip has `portal={false}`, and its specimen gets extra padding below.
 * The hover card waits 300 ms to open and 100 ms to close, and `render` makes the link button its
 * trigger. The attribute with two lines is written in braces, because "\n" in a plain JSX
 * attribute would stay a backslash and an n.
 */
function Tooltips() {
  return (
    <>
      <Specimen title="Tooltips" note="The first opens after half a second, its neighbours at once.">
        <Tooltip content="New chat" keyboardBinding={KEYBOARD_SHORTCUTS.newChat}>
          <Button size="iconSm" variant="ghost" aria-label="New chat">
            <Icon name="IconBubbleText" />
          </Button>
        </Tooltip>
        <Tooltip keyboardBinding={KEYBOARD_SHORTCUTS.cmdk}>
          <Button size="sm" variant="outline">
            Keys alone
          </Button>
        </Tooltip>
        {(["top", "right", "bottom", "left"] as const).map((side) => (
          <Tooltip key={side} content={`On the ${side}`} side={side}>
            <Button size="sm" variant="outline">
              {side}
            </Button>
          </Tooltip>
        ))}
        <Tooltip content={long}>
          <Button size="sm" variant="outline">
            Long text
          </Button>
        </Tooltip>
      </Specimen>
      <Specimen title="Always open" className="pb-10">
        <Tooltip open content="Toggle theme" keyboardBinding={KEYBOARD_SHORTCUTS.toggleTheme} portal={false}>
          <Button size="sm" variant="outline">
            In the layout
          </Button>
        </Tooltip>
      </Specimen>
      <Specimen title="Hover card">
        <HoverCard>
          <HoverCardTrigger delay={300} closeDelay={100} render={<Button size="sm" variant="link" />}>
            Ana Ruiz
          </HoverCardTrigger>
          <HoverCardContent>
            <p className="font-medium">Ana Ruiz</p>
            <p className="text-muted-foreground">Owns the invitation list</p>
          </HoverCardContent>
        </HoverCard>
      </Specimen>
      <Specimen
        title="In documents"
        note="Elements outside the view tree name their tooltip in an attribute."
      >
        <span data-editor-tooltip={"Opened 14 March\nForty teams"} className="rounded-sm bg-main-100 px-1">
          the beta
        </span>
        <span data-editor-tooltip="Drag to move" data-editor-tooltip-side="right">
          <Icon name="IconDotGrid2x3" className="text-icon-stroke" />
        </span>
      </Specimen>
    </>
  );
}

export default { title: "Tooltips", view: Tooltips };

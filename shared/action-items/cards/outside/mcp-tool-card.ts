/*
 * Turns a tool call into a card with a title to fill in and a block for each described argument.
 * `toolArguments` decides what can be changed by giving an argument a path or none; the functions
 * below only follow that. With a path the argument becomes an input bound to that place in the
 * action, without one it becomes plain words.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { outsideName } from "./outside-name";
import { type ToolArgument, toolArguments } from "./tool-arguments";

/** One call of a tool that an MCP server has, with what it is called with. */
export const mcpToolCard = defineCard({
  icon: "IconToolbox",
  allowUndo: true,
  parts: (card) => ({
    header: {
      text: joinNames(outsideName(card), card.read("tool_title") || card.read("tool_name")),
      href: firstAddress(card.item.result?.url),
      linkTooltip: `Open in ${outsideName(card)}`,
    },
    fields: [
      card.text("title", {
        className: looks(CARD_LOOK.small, CARD_LOOK.muted),
        placeholder: "Describe the change",
      }),
      ...toolArguments(card.item.action).map((argument) => argumentBlock(card, argument)),
    ],
    footer: { submitActionText: "Accept" },
  }),
});

function argumentBlock(card: CardFields, argument: ToolArgument): Node {
  const { label, kind, path } = argument;
  // A box to tick has its name beside it.
  if (path && kind === "boolean") return card.checkbox(path, label);
  // An argument of the kind "json" has no path and so ends up in `shown`. A boolean without a path
  // comes here too, and gets its label above its value instead of a checkbox.
  const field = path ? editable(card, argument, path) : shown(card, argument);
  return card.box(
    CARD_LOOK.labelled,
    card.words(label, CARD_LOOK.small, CARD_LOOK.muted, "zr_focus_next_text_node"),
    field,
  );
}

function editable(card: CardFields, { label, kind, options, isRequired }: ToolArgument, path: string): Node {
  // The server's options serve as both key and label, so what people read is the very value that
  // is chosen.
  if (kind === "enum") {
    return card.choice(
      path,
      options.map((option) => ({ key: option, label: option })),
    );
  }
  // Kinds that aren't named here, "text" among them, become an input of one line. "number" and
  // "integer" are marked as numbers so that the typed text can return to the action as a number:
  // "7" comes back as 7.
  const hasLines = kind === "multiline";
  return card.text(path, {
    placeholder: isRequired ? label : `${label} (optional)`,
    allowLineBreaks: hasLines,
    className: hasLines ? CARD_LOOK.tinted : "",
    isNumber: kind === "number" || kind === "integer",
  });
}

function shown(card: CardFields, { kind, text }: ToolArgument): Node {
  // JSON arrives already indented over several lines, so it also gets the look of code.
  if (kind !== "json") return card.words(text, CARD_LOOK.keptSpaces);
  return card.words(text, CARD_LOOK.mono, CARD_LOOK.small, CARD_LOOK.tinted, CARD_LOOK.keptSpaces);
}

/*
 * Defines three cards about runs: a message to an existing one, the start of an automation, and a
 * new task. The last two share their fields and footer through one helper and differ in their
 * headers.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

const UNTITLED = "Untitled";

/** Tells a run what else to do. What was said there stays said. */
export const runFollowUpCard = defineCard({
  icon: "IconBubbleText",
  allowUndo: false,
  // An empty title counts as missing here, so the heading reads “Follow up • Untitled”. The
  // address of the run is the fallback for that of the result.
  parts: (card) => ({
    header: {
      text: joinNames("Follow up", card.read("canvas.title") || UNTITLED),
      href: firstAddress(card.item.result?.url, card.value("canvas.url")),
      linkTooltip: "View run",
    },
    fields: [card.markdown("message")],
    footer: { submitActionText: "Send Message" },
  }),
});

export const automationRunCard = defineCard({
  icon: "IconPlayCircle",
  allowUndo: false,
  parts: (card) => ({
    header: {
      text: joinNames("Run automation", card.read("agent.title") || UNTITLED),
      href: firstAddress(card.item.result?.url, card.value("agent.url")),
      linkTooltip: "View automation run",
    },
    ...promptAndFiles(card),
  }),
});

/** Gives a task of its own to an agent of the workspace. */
export const newRunCard = defineCard({
  icon: "IconPlay",
  allowUndo: false,
  parts: (card) => ({
    header: {
      text: joinNames("Start run", card.read("title")),
      href: firstAddress(card.item.result?.url),
      linkTooltip: "View run",
    },
    ...promptAndFiles(card),
  }),
});

/**
 * The result is spread into the parts after the header, so a header key in it would replace the
 * caller's own.
 */
function promptAndFiles(card: CardFields) {
  return {
    fields: [card.markdown("prompt"), card.files("files", "file_ids")],
    footer: { submitActionText: "Run" },
  };
}

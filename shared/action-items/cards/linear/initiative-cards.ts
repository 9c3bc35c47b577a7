/*
 * Defines the cards for a new Linear initiative and for a change to an existing one. Both show the
 * same fields, but the update also hands the present owner and target date to its pickers, so that
 * a change that doesn't mention them leaves them alone.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

const OPEN = "Open in Linear";

/**
 * Shared by both cards, so the owner picker has the same list and texts on each; the update
 * spreads it and adds to it.
 */
const OWNER = {
  list: "linear/users",
  emptyLabel: "No owner",
  tooltip: "Owner",
  canBeEmpty: true,
} as const;

export const newLinearInitiativeCard = defineCard({
  icon: "linear",
  allowUndo: true,
  parts: (card) => ({
    header: { text: "Create new initiative", href: firstAddress(card.item.result?.url), linkTooltip: OPEN },
    fields: [
      card.title("name", "Name"),
      card.summary("description"),
      card.markdown("content"),
      card.row(card.select("owner_email", OWNER), card.day("target_date", { tooltip: "Target date" })),
    ],
    footer: { submitActionText: "Create initiative" },
  }),
});

export const linearInitiativeUpdateCard = defineCard({
  icon: "linear",
  allowUndo: false,
  parts: (card) => {
    // What the change says nothing of stays as it is there. Null takes it away.
    const comparedWithNow = (path: string) => {
      // The path is relative to the initiative: "owner_email" reads "initiative.owner_email". What
      // isn't set there becomes null.
      const now = card.value(`initiative.${path}`) ?? null;
      // One value in two roles: implied is what the field shows when the change is silent,
      // reference is what it is compared with. An update without owner_email thus keeps the
      // present owner selected, while an explicit null selects nobody.
      return { implied: now, reference: now };
    };
    return {
      header: {
        text: joinNames(card.read("initiative.name"), "Initiative update"),
        href: firstAddress(card.value("initiative.url")),
        linkTooltip: OPEN,
      },
      fields: [
        card.title("name", "Name"),
        card.summary("description"),
        card.markdown("content"),
        card.row(
          card.select("owner_email", { ...OWNER, ...comparedWithNow("owner_email") }),
          card.day("target_date", { tooltip: "Target date", ...comparedWithNow("target_date") }),
        ),
      ],
      footer: { submitActionText: "Update initiative", allowViewDiff: true },
    };
  },
});

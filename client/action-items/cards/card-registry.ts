import type { ActionItem, ActionItemType } from "@/api/types";
import { automationCard } from "./automation/automation-card";
import type { ActionItemCardDescriptor } from "./frame/card-descriptor";
import { genericCard } from "./outside/generic-card";

/** The card of each action type, a line for each. */
const cards: Partial<Readonly<Record<ActionItemType, ActionItemCardDescriptor>>> = {
  agent_upsert: automationCard,
};

export function getActionItemCardDescriptor({ action }: ActionItem): ActionItemCardDescriptor {
  // An own entry: the type is the service's word.
  return (Object.hasOwn(cards, action.type) && cards[action.type as ActionItemType]) || genericCard;
}

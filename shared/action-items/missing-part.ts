import type { ActionItemAction, ActionItemType } from "@/api/types";
import { getActionText, getActionValue } from "@/shared/action-items/record/action-value";
import { ServiceError } from "../contract/service-error";

interface Addressee {
  /** Where a change says whom or what it is for. One of them is enough. */
  readonly places: readonly string[];
  readonly answer: string;
}

const RECIPIENTS: Addressee = {
  places: ["to", "cc", "bcc"],
  answer: "Choose who gets this e-mail before you send it.",
};
const CHANNEL: Addressee = {
  places: ["channel.id", "channel_id"],
  answer: "Choose where this message goes before you send it.",
};
const REPOSITORY: Addressee = { places: ["repo"], answer: "Choose a repository first." };

const addressees: Partial<Readonly<Record<ActionItemType, Addressee>>> = {
  gmail_message: RECIPIENTS,
  outlook_mail_message: RECIPIENTS,
  slack_message: CHANNEL,
  discord_message: CHANNEL,
  microsoft_teams_message: CHANNEL,
  github_issue_create: REPOSITORY,
  cursor_agent_launch: REPOSITORY,
};

/** No outside system takes what is for nobody. A mail that stays a draft can wait for its recipients. */
export function checkAddressee(action: ActionItemAction): void {
  const addressee = addressees[action.type as ActionItemType];
  if (!addressee || action.draft === true) return;
  const isNamed = addressee.places.some((place) => {
    const value = getActionValue(action, place);
    return Array.isArray(value) ? value.length > 0 : getActionText(action, place).trim() !== "";
  });
  if (!isNamed) throw new ServiceError(422, addressee.answer);
}

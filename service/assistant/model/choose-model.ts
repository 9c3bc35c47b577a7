import type { ServiceContext } from "../../context";
import { canvases } from "../../records/canvases";
import type { ChatRecord } from "../../records/chats";
import {
  builtInModels,
  isModelEnabled,
  llmModelReplacements,
  type OrgModelRecord,
  orgModels,
} from "../../records/models";
import { organizations } from "../../records/organizations";
import type { Person } from "../../records/people";
import { TurnFailure } from "./turn-failure";

export interface ChosenModel {
  readonly value: string;
  /** The organisation's own model; nothing for a built-in one, whose answers are scripted. */
  readonly own: OrgModelRecord | undefined;
}

/** The model that the picker shows: the one chosen for the message or the chat, else that of the widest setting. */
export function chooseModel(
  service: ServiceContext,
  { chat, asker, asked }: { chat: ChatRecord; asker: Person; asked: string | null | undefined },
): ChosenModel {
  const { store } = service;
  const organizationId = asker.organization_id;
  const organization = organizations(store).get(organizationId);
  const own = orgModels(store)
    .list()
    .filter((model) => model.organization_id === organizationId);
  const builtIn = builtInModels(service);
  const isKnown = (value: string) =>
    own.some(({ id }) => id === value) || builtIn.some((model) => model.value === value);

  const isAutomation = canvases(store).get(chat.canvas_id)?.canvas_type === "agent";
  const wishes = [
    asked,
    chat.parent_chat_id && organization?.default_subagent_model,
    chat.model,
    // An automation works for everybody: nobody's own taste decides.
    isAutomation ? null : asker.default_model,
    organization?.default_model,
  ];
  const wished = wishes
    .flatMap((value) => (value ? (llmModelReplacements[value] ?? value) : []))
    .find(isKnown);
  const value = wished ?? builtIn.find((model) => model.default)?.value ?? "";
  if (!isModelEnabled(store, organizationId, value)) {
    throw new TurnFailure("An admin of your organization has disabled this model.", "model_disabled");
  }
  return { value, own: own.find(({ id }) => id === value) };
}

/*
 * Asks the assistant for work in the chat beside a canvas, in the name of whoever accepts the
 * change. The canvas comes from a new run of an automation, is made for the purpose, or is there
 * already; in each case `post` finds the chat and writes to it. None of these changes defines
 * `takeBack`, so undoing them is refused with 422.
 */
import { z } from "zod";
import type { ChatMessageRequest } from "@/api/types";
import { ServiceError } from "../../contract/service-error";
import { canvasFor } from "../../rights/canvases-and-folders";
import { defaultChat } from "../../rights/chats";
import { defineChange, type Work } from "./change-here";
import { canvasReference, carriedFiles, fileIdsOf, filled, name, text } from "./fields";

export const automationRun = defineChange(
  z.object({ agent: canvasReference, prompt: text, ...carriedFiles }),
  {
    async make(work, { agent, prompt, ...carried }) {
      const { service, person } = work;
      // Whoever accepts this wants it to run now, whatever starts it else.
      const body = { blueprint_id: agent, override_disabled: true };
      const { data } = await service.perform(person, "createBlueprintRun", { body });
      // It begins with the automation's instructions; this is for the same run.
      await post(work, data.canvas_id, prompt, fileIdsOf(carried));
      return { path: `/m/${data.canvas_id}`, memory: null };
    },
  },
);

export const runStart = defineChange(z.object({ title: name, prompt: text, ...carriedFiles }), {
  async make(work, { title, prompt, ...carried }) {
    const { data } = await work.service.perform(work.person, "createCanvas", { body: { title } });
    // A blank prompt falls back to the title, which can't be empty, so a new canvas has something
    // to begin with.
    await post(work, data.id, prompt.trim() || title, fileIdsOf(carried));
    return { path: `/m/${data.id}`, memory: null };
  },
});

const FOLLOW_UP = z.object({ canvas: canvasReference, message: filled(100_000, "A message is missing") });

export const runFollowUp = defineChange(FOLLOW_UP, {
  async make(work, { canvas, message }) {
    const chatId = await post(work, canvas, message);
    return { path: `/m/${canvas}?chatId=${chatId}`, memory: null };
  },
});

/** Asks the assistant in the chat that the person finds beside a canvas. */
async function post(
  { service, person }: Work,
  canvasId: string,
  prompt: string,
  fileIds: readonly string[] = [],
): Promise<string> {
  const { store } = service;
  const canvas = canvasFor(store, person, canvasId, "viewer");
  const chat = defaultChat(store, canvas.id, person);
  if (!chat) throw new ServiceError(409, "There is no chat beside this canvas that you can write in");
  // Files come before the text, and a blank prompt adds no text part.
  const content: ChatMessageRequest["content"] = [
    ...fileIds.map((file_id) => ({ type: "file", file_id }) as const),
    ...(prompt.trim() ? [{ type: "text", text: prompt } as const] : []),
  ];
  // An automation's card with neither files nor prompt posts nothing. The chat is looked up all
  // the same, so a missing one still ends in 409.
  if (content.length > 0) {
    const body = { message: { content }, steer: true };
    await service.perform(person, "postChatMessage", { path: { chat_id: chat.id }, body });
  }
  return chat.id;
}

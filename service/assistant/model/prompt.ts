import { readFileSync } from "node:fs";
import type { LanguageModelV3Message, LanguageModelV3Prompt } from "@ai-sdk/provider";
import type { ChatToolResultBlock } from "@/api/types";
import type { ServiceContext } from "../../context";
import { filePath, files, type StoredFile } from "../../files/files";
import type { MessageEntry, StoredBlock } from "../../records/chat-log";
import { fullName, type Person, people } from "../../records/people";
import { blockWords } from "./message-words";
import { resultWords } from "./tool-words";

type UserMessage = Extract<LanguageModelV3Message, { role: "user" }>;
type AssistantMessage = Extract<LanguageModelV3Message, { role: "assistant" }>;
type ToolMessage = Extract<LanguageModelV3Message, { role: "tool" }>;

interface Reader {
  /** The person for whom the model works. */
  readonly asker: Person | undefined;
  /** Which model reads it: it knows its own thoughts by their signatures, and nobody else's. */
  readonly model: string;
  /** Whether the model refuses to go on with a step whose signed thoughts are missing. */
  readonly wantsSignatures: boolean;
  /** Whether pictures are sent along. */
  readonly seesPictures: boolean;
}

/** Models take these; a larger one would fill the request. */
const PICTURE_TYPES = /^image\/(png|jpeg|gif|webp)$/;
const LARGEST_PICTURE_BYTES = 4 * 1024 * 1024;
/** The newest pictures up to this size are sent, with every step anew. */
const ALL_PICTURES_BYTES = 16 * 1024 * 1024;

const GO_ON: UserMessage["content"] = [{ type: "text", text: "Go on." }];

/** The conversation of a chat as a model wants to read it: every call has its result, and people have the last word. */
export function promptOf(
  service: ServiceContext,
  messages: readonly MessageEntry[],
  reader: Reader,
): LanguageModelV3Prompt {
  const results = resultsIn(messages);
  const pictures = reader.seesPictures ? newestPictures(service, messages) : [];
  const writers = new Set(messages.flatMap(({ role, user_id }) => (role === "user" ? user_id : [])));
  const prompt: (UserMessage | AssistantMessage | ToolMessage)[] = [];
  let isSigned = true;
  for (const message of messages) {
    if (message.role === "user") {
      const writer = message.user_id ? people(service.store).get(message.user_id) : undefined;
      const words = message.content.map((block) => blockWords(service, block, [writer, reader.asker]));
      const name = writers.size > 1 && writer ? (fullName(writer) ?? writer.email) : undefined;
      const text = words.filter(Boolean).join("\n\n");
      const shown = picturesIn(service, message.content, pictures);
      addUserMessage(prompt, [{ type: "text", text: name ? `${name}: ${text}` : text }, ...shown]);
    }
    if (message.role !== "assistant") continue;
    const own = message.original?.model === reader.model;
    // The record keeps it as the provider's package gave it.
    const content = own
      ? (message.original?.content as AssistantMessage["content"])
      : plainContent(message.content);
    if (content.length === 0) continue;
    if (own && needsWord(prompt, isSigned, reader)) addUserMessage(prompt, GO_ON);
    addAssistantMessage(prompt, content);
    isSigned = own;
    const answers = content.flatMap((part): ToolMessage["content"] => {
      if (part.type !== "tool-call" || part.providerExecuted) return [];
      const { toolCallId, toolName } = part;
      return [{ type: "tool-result", toolCallId, toolName, output: outputOf(results.get(toolCallId)) }];
    });
    if (answers.length > 0) prompt.push({ role: "tool", content: answers });
  }
  if (needsWord(prompt, isSigned, reader)) addUserMessage(prompt, GO_ON);
  return prompt;
}

/** A model doesn't go on after its own last word, nor some of them after a call whose signed thought is missing. */
function needsWord(prompt: LanguageModelV3Prompt, isSigned: boolean, { wantsSignatures }: Reader): boolean {
  const last = prompt.at(-1)?.role;
  return last === "assistant" || (last === "tool" && wantsSignatures && !isSigned);
}

function resultsIn(messages: readonly MessageEntry[]): Map<string, ChatToolResultBlock> {
  const results = messages.flatMap(({ content }) =>
    content.flatMap((block) => (block.type === "tool_result" ? block : [])),
  );
  return new Map(results.map((result) => [result.tool_use_id, result]));
}

function outputOf(result: ChatToolResultBlock | undefined): { type: "text" | "error-text"; value: string } {
  if (!result) return { type: "error-text", value: "The call was cut off." };
  return { type: result.is_error ? "error-text" : "text", value: resultWords(result) };
}

function picturesIn(
  service: ServiceContext,
  blocks: readonly StoredBlock[],
  pictures: readonly StoredFile[],
): UserMessage["content"] {
  return blocks.flatMap((block) => {
    const picture = pictures.find(({ id }) => id === pictureIn(block));
    return picture ? readPicture(service, picture) : [];
  });
}

function pictureIn(block: StoredBlock): string | null | undefined {
  if (block.type === "file") return block.file_id;
  return block.type === "file_annotation" ? block.screenshot_file_id : undefined;
}

function newestPictures({ store }: ServiceContext, messages: readonly MessageEntry[]): StoredFile[] {
  const ids = messages.flatMap(({ content }) => content.flatMap((block) => pictureIn(block) ?? []));
  let room = ALL_PICTURES_BYTES;
  return ids.reverse().flatMap((id) => {
    const file = files(store).get(id);
    if (!file || !PICTURE_TYPES.test(file.content_type) || file.size > LARGEST_PICTURE_BYTES) return [];
    room -= file.size;
    return room >= 0 ? file : [];
  });
}

function readPicture(service: ServiceContext, file: StoredFile): UserMessage["content"] {
  try {
    return [{ type: "file", mediaType: file.content_type, data: readFileSync(filePath(service, file)) }];
  } catch {
    // Its upload never ended: its name stands in the text.
    return [];
  }
}

/** An answer of another model, or of one that signs nothing: what it said and called, without its thoughts. */
function plainContent(blocks: readonly StoredBlock[]): AssistantMessage["content"] {
  return blocks.flatMap((block): AssistantMessage["content"] => {
    if (block.type === "text") return [{ type: "text", text: block.text }];
    if (block.type !== "tool_use") return [];
    return [{ type: "tool-call", toolCallId: block.id, toolName: block.name, input: block.input }];
  });
}

/** Some model servers want people and assistant to take turns: what follows each other becomes one message. */
function addUserMessage(prompt: LanguageModelV3Message[], content: UserMessage["content"]): void {
  const last = prompt.at(-1);
  const [first, ...more] = content;
  const before = last?.role === "user" ? last.content : undefined;
  const words = before?.[0];
  if (before && words?.type === "text" && first?.type === "text") {
    const text = { type: "text" as const, text: `${words.text}\n\n${first.text}` };
    prompt[prompt.length - 1] = { role: "user", content: [text, ...before.slice(1), ...more] };
  } else {
    prompt.push({ role: "user", content });
  }
}

function addAssistantMessage(prompt: LanguageModelV3Message[], content: AssistantMessage["content"]): void {
  const last = prompt.at(-1);
  if (last?.role === "assistant") last.content = [...last.content, ...content];
  else prompt.push({ role: "assistant", content: [...content] });
}

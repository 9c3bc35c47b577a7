import type { LanguageModelV3Message, LanguageModelV3Prompt } from "@ai-sdk/provider";

/** Characters of a token, until the provider has counted. */
export const TOKEN_LENGTH = 3.5;
const PICTURE_TOKENS = 1_500;

/** The length of a conversation in characters, by which the size of a request to a model is estimated. */
export function lengthOf(prompt: LanguageModelV3Prompt): number {
  return prompt.reduce((length, message) => length + messageLength(message), 0);
}

function messageLength(message: LanguageModelV3Message): number {
  if (message.role === "system") return message.content.length;
  let length = 0;
  for (const part of message.content) {
    if (part.type === "text" || part.type === "reasoning") length += part.text.length;
    else if (part.type === "file") length += PICTURE_TOKENS * TOKEN_LENGTH;
    else if (part.type === "tool-call") length += JSON.stringify(part.input).length;
    else if (part.type === "tool-result" && "value" in part.output) {
      const { value } = part.output;
      length += typeof value === "string" ? value.length : JSON.stringify(value).length;
    }
  }
  return length;
}

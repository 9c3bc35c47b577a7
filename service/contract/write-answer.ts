import { WITH_PARTS } from "@/shared/service-client/repeated-parts";
import { takeInSteps } from "../long-work/in-steps";
import { createPartsWriter } from "./repeated-parts";

/** Shorter lists are written at once. */
const LONG_LIST = 50;

interface WrittenAnswer {
  readonly text: string;
  readonly type: string;
}

/** An answer as it travels, to clients that take it so with its parts apart. */
export async function writeAnswer(answer: unknown, takesParts: boolean): Promise<WrittenAnswer> {
  const parts = takesParts ? createPartsWriter() : undefined;
  const text = await writeInSteps(answer, parts?.write ?? JSON.stringify);
  const withParts = parts?.withParts(text);
  return withParts ? { text: withParts, type: WITH_PARTS } : { text, type: "application/json" };
}

/** Between the entries of a long list others are answered: some hold many megabytes. */
async function writeInSteps(answer: unknown, write: (piece: unknown) => string): Promise<string> {
  const { data, ...others } = answer as { readonly data?: unknown };
  if (!Array.isArray(data) || data.length < LONG_LIST) return write(answer);
  const entries: string[] = [];
  await takeInSteps(data, (entry) => entries.push(write(entry)));
  const rest = write(others).slice(1);
  return `{"data":[${entries.join()}]${rest === "}" ? "" : ","}${rest}`;
}

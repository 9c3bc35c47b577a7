import type { ActionItemAction } from "@/api/types";
import { asMaterial } from "./tools/material";

const BEGINNING = "Make this change: ";

/**
 * The texts that ask an agent to carry out a change which somebody has accepted. People who look on are shown the
 * first.
 */
export function changeTask(system: string, action: ActionItemAction): readonly string[] {
  const text = (name: string) => (typeof action[name] === "string" ? action[name] : "");
  const name = text("ref_label") || "the document";
  return [
    `${BEGINNING}“${name}” in ${system}. ${text("instructions")}`.trim(),
    text("diff_from") && asMaterial("text now", text("diff_from")),
    asMaterial("text wanted", text("diff_to")),
  ].filter(Boolean);
}

export function isChangeTask(question: string): boolean {
  return question.startsWith(BEGINNING);
}

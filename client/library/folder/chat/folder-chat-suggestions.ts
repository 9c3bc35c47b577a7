/*
 * Pairs the short label of each button with the prompt it sends; the labels must differ from one
 * another, since the composer uses them as React keys and in its analytics ids.
 */
import { entityLabels } from "@/client/core/format/nouns";

const { folder, canvases } = entityLabels;

/** What people often want to know of a folder. */
export const folderChatSuggestions = [
  {
    label: "What changed recently?",
    prompt: `What has been updated or changed recently in this ${folder}?`,
  },
  { label: `Summarize this ${folder}`, prompt: `Give me a summary of everything in this ${folder}.` },
  { label: "Find pending action items", prompt: `What are the pending action items in this ${folder}?` },
  {
    label: "Draft a status update",
    prompt: `Draft a status update based on the ${canvases} in this ${folder}.`,
  },
] as const;

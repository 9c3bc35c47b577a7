import "./toggles.css";
import type { Extensions } from "@tiptap/core";
import { DetailsContent, DetailsSummary } from "@tiptap/extension-details";
import { details } from "@/client/editor/schema/document-schema";

/** Blocks that can be closed under their title. One that was left open is drawn open from the start. */
export const toggles: Extensions = [
  details.configure({ openWithoutDelay: true }),
  DetailsContent,
  DetailsSummary,
];

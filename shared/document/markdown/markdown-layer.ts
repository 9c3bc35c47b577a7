import { Extension } from "@tiptap/core";
import "./card-markdown";
import { type MarkdownEngine, readDocument } from "./engines";

export interface MarkdownLayerOptions {
  readonly engine: MarkdownEngine;
}

declare module "@tiptap/core" {
  interface Storage {
    markdown: MarkdownLayerOptions;
  }
  interface EditorOptions {
    /** The form of the text in `content`. Editors with a markdown layer take it for markdown in any case. */
    contentType?: "markdown";
  }
}

/** Lets an editor read and write markdown, its first content included. */
export const markdownLayer = Extension.create<MarkdownLayerOptions, MarkdownLayerOptions>({
  name: "markdown",
  addOptions: () => ({ engine: "legacy" }),
  addStorage() {
    return { engine: this.options.engine };
  },
  onBeforeCreate() {
    const { options, schema, storage } = this.editor;
    if (typeof options.content !== "string" || options.content === "") return;
    const read = readDocument(this.options.engine, schema, options.content);
    options.content = (storage.cardMarkdown?.completeCards(read) ?? read).toJSON();
  },
});

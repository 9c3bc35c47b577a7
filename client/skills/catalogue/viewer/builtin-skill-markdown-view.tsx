/*
 * Renders a skill's markdown in an editor that cannot be edited, and turns its relative links into
 * links within the viewer. While the editor is being created the text is parsed and each link that
 * resolves to a file of the skill gets the viewer's address for it. The same pass fills a map from
 * that address to the file. Clicks are later looked up in this map, so the map and the rendered
 * document have to come from the same read.
 */
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import "@/client/editor/canvas-editor/document.css";
import { useRouter } from "@tanstack/react-router";
import type { Editor } from "@tiptap/core";
import { useEditor } from "@tiptap/react";
import { type MouseEvent, useRef, useState } from "react";
import { checkedLink } from "@/client/core/links/checked-link";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { LastingEditorContent } from "@/client/editor/canvas-editor/lasting-editor-content";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { useLinkIntercept } from "@/client/kit/basics/link-intercept";
import { parseMarkdownDocument } from "@/shared/document/markdown/editor-markdown";
import { skillFileSearch } from "./skill-file";
import { resolveSkillRelativeLink, rewriteLinkMarks } from "./skill-links";

interface BuiltinSkillMarkdownViewProps {
  readonly skillDir: string;
  readonly filePath: string;
  readonly content: string;
}

/** A skill's text as a document to read. Its links to other files of the skill open them in the viewer. */
export function BuiltinSkillMarkdownView({ skillDir, filePath, content }: BuiltinSkillMarkdownViewProps) {
  const router = useRouter();
  const intercept = useLinkIntercept();
  const features = useEditorFeatures();
  const markdownEngine = useMarkdownEngine();
  /** The files that links lead to, by the address that each shows. */
  const linkedFiles = useRef(new Map<string | null, string>());
  // The state initialiser builds the extensions once per mount, so the editor is handed the same
  // array on each render.
  const [extensions] = useState(() =>
    createCanvasEditorExtensions({ markdownEngine, disableUndoRedo: true, allowTableHeaderCells: true }),
  );

  const viewerOf = (file: string) =>
    ({ to: "/skills/builtin/$skillDir", params: { skillDir }, search: skillFileSearch(file) }) as const;
  // Gives the address to show for a link as written, or undefined to leave it alone. In
  // "docs/guide.md", "../SKILL.md#top" resolves to "SKILL.md", whose viewer address names no file.
  const addressFor = (written: string) => {
    const file = resolveSkillRelativeLink(written, filePath);
    const { href } = file ? checkedLink(router.buildLocation(viewerOf(file)).href) : {};
    if (file && href) linkedFiles.current.set(href, file);
    return href;
  };
  // The map is emptied first because a new read replaces the whole document, and entries of the
  // former text would no longer belong to a link in it.
  const read = (editor: Editor) => {
    linkedFiles.current.clear();
    const document = parseMarkdownDocument(editor, content);
    return document && rewriteLinkMarks(document, addressFor).toJSON();
  };
  const editor = useEditor(
    {
      extensions,
      editable: false,
      autofocus: false,
      enableContentCheck: false,
      immediatelyRender: true,
      shouldRerenderOnTransaction: false,
      editorProps: { attributes: { class: "korvel-markdown notes-editor", "aria-label": filePath } },
      // Parsing needs the editor itself, so the content can't be passed in with the options above;
      // it is set here, just before the editor builds its document from it.
      onBeforeCreate: ({ editor: created }) => {
        created.storage.features = features;
        created.options.content = read(created);
      },
    },
    [content],
  );

  const followLink = (event: MouseEvent) => {
    // A click often lands on an element inside the link, such as bold text, so the nearest
    // enclosing anchor is sought.
    const link = event.target instanceof Element ? event.target.closest("a") : null;
    const file = link && linkedFiles.current.get(link.getAttribute("href"));
    if (!file) return;
    // The intercept handler comes first and sees modified and middle clicks too. If it prevents
    // the default, the check below leaves the event to it.
    intercept?.(event, link);
    const hasModifier = event.metaKey || event.ctrlKey || event.shiftKey || event.altKey;
    // Only a plain primary click navigates here. Others keep the browser's own behaviour, such as
    // opening a new tab, which works because the anchor's href is a real viewer address.
    if (event.defaultPrevented || event.type !== "click" || event.button !== PRIMARY_BUTTON || hasModifier)
      return;
    event.preventDefault();
    void router.navigate(viewerOf(file));
  };
  return (
    <div className="edits-disabled" onClickCapture={followLink} onAuxClickCapture={followLink}>
      <LastingEditorContent key={editor.instanceId} editor={editor} />
    </div>
  );
}

/*
 * Runs the canvas editor on a sample document that belongs to no canvas, then shows the buttons,
 * toolbar and menu it is worked with. The sample text and the extensions go into one editor
 * instance, which the text area and its floating menus share. The stylesheet is imported for its
 * effect alone. Edits live in that instance and are gone when the section unmounts.
 */
import "@/client/editor/canvas-editor/document.css";
import { EditorContent, useEditor } from "@tiptap/react";
import { useState } from "react";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { EditorButton } from "@/client/editor/menus/editor-button";
import { EditorMenus } from "@/client/editor/menus/editor-menus";
import { Menu } from "@/client/editor/menus/menu";
import { MenuItem } from "@/client/editor/menus/menu-item";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { Specimen } from "@/client/gallery/specimen";
import { Icon } from "@/client/kit/icons/icon";

/**
 * Markdown mixed with a little HTML, covering headings, nested and task lists, a quote, a
 * collapsible part, code, a diagram and a table. Backticks are escaped because the text sits in a
 * template literal. The blank lines inside the details element matter: without them Markdown would
 * take its content for raw HTML.
 */
const CONTENT = `<div data-type="table-of-content"></div>

# Launch plan

We open the beta on **14 March** with *forty* teams. See \`npm start\` and [the plan](https://example.com/).

## Open questions

- Who answers support mail on the weekend?
  1. Ana
  2. Ben
- Do we keep the old importer?

- [x] Texts read
- [ ] Support knows

> Whoever does the work decides.
>
> Whoever is affected is asked first.

<details open>
<summary>Why March?</summary>

The importer is ready by then.

</details>

---

\`\`\`ts
// How early a meeting counts as the current one.
const EARLY_JOIN_MS = 10 * 60_000;
\`\`\`

\`\`\`mermaid
graph LR
Idea --> Draft --> Done
\`\`\`

| Region | Teams | Opens |
| --- | --- | --- |
| Nordics | 12 | 14 March |
| Iberia | 9 | 21 March |

Write here: "/" begins a block.`;

function Documents() {
  // The function form of useState builds the extensions once, on the first render. Called directly
  // in the body, it would make a new list on every render and give useEditor changed options each
  // time.
  const [extensions] = useState(() => createCanvasEditorExtensions({ allowTableHeaderCells: true }));
  // Tiptap reads a plain string as HTML by default, so the Markdown in CONTENT relies on the
  // extensions above. The attributes go onto the editable element itself, where the label names it
  // for screen readers.
  const editor = useEditor({
    extensions,
    content: CONTENT,
    editorProps: { attributes: { class: "korvel-markdown notes-editor", "aria-label": "Document" } },
  });
  // The menus get the same editor as the text, or their commands would act on another document.
  // Commenting is an empty function, as there is no canvas to hold a comment. Below, five variants
  // in three states give fifteen buttons, and "as const" keeps the variant names as literal types.
  return (
    <>
      <Specimen title="Every kind of block" note="A document outside any canvas; nothing of it is kept.">
        <div className="relative w-full max-w-[40rem]">
          <EditorContent editor={editor} />
          <EditorMenus editor={editor} userCanEditCanvas onComment={() => {}} />
        </div>
      </Specimen>
      <Specimen title="Buttons of its menus">
        {(["primary", "secondary", "tertiary", "quaternary", "ghost"] as const).map((variant) => (
          <div key={variant} className="flex flex-col items-start gap-2">
            <EditorButton variant={variant}>Medium</EditorButton>
            <EditorButton variant={variant} buttonSize="small" active>
              Active
            </EditorButton>
            <EditorButton variant={variant} buttonSize="small" disabled>
              Disabled
            </EditorButton>
          </div>
        ))}
      </Specimen>
      <Specimen title="Toolbar and menu">
        <Toolbar.Wrapper aria-label="Example">
          <Toolbar.Button tooltip="Bold" tooltipShortcut={["Mod", "B"]} active>
            <Icon name="IconBold" />
          </Toolbar.Button>
          <Toolbar.Button tooltip="Italic" tooltipShortcut={["Mod", "I"]}>
            <Icon name="IconItalic" />
          </Toolbar.Button>
          <Toolbar.Divider />
          <Menu trigger={<Icon name="IconBulletList" />} tooltip="Lists">
            <MenuItem icon="IconBulletList" label="Bullet list" isActive />
            <MenuItem icon="IconNumberedList" label="Numbered list" />
            <MenuItem icon="IconPlanning" label="Todo list" disabled />
            <MenuItem icon="IconTrashCan" label="Remove" variant="danger" />
          </Menu>
        </Toolbar.Wrapper>
      </Specimen>
    </>
  );
}

export default { title: "Documents", view: Documents };

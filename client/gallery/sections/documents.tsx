import { EditorContent, useEditor } from "@tiptap/react";
import { useState } from "react";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { Specimen } from "@/client/gallery/specimen";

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
  const [extensions] = useState(() => createCanvasEditorExtensions({ allowTableHeaderCells: true }));
  const editor = useEditor({
    extensions,
    content: CONTENT,
    editorProps: { attributes: { class: "korvel-markdown notes-editor", "aria-label": "Document" } },
  });
  return (
    <Specimen title="Every kind of block" note="A document outside any canvas; nothing of it is kept.">
      <EditorContent editor={editor} className="w-full max-w-[40rem]" />
    </Specimen>
  );
}

export default { title: "Documents", view: Documents };

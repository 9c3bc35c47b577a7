/*
 * Pairs a code field with a live Mermaid picture, once for each of four starting texts: a
 * flowchart, a sequence, broken code and no code. Every pair keeps its own text, so editing one
 * leaves the others alone.
 */
import { useState } from "react";
import { useTheme } from "@/client/core/theme/theme";
import { Specimen } from "@/client/gallery/specimen";
import { MermaidPreview } from "@/client/kit/drawing/mermaid-preview";
import { useMermaidSvg } from "@/client/kit/drawing/use-mermaid-svg";
import { Textarea } from "@/client/kit/forms/textarea";

/**
 * Has a decision, labelled edges, one very long label and an edge back to A, which makes the
 * layout cope with a loop and a wide node.
 */
const FLOWCHART = `flowchart LR
  A[Write the launch plan] --> B{Approved?}
  B -->|yes| C[Open the beta with forty teams and tell everybody who waits]
  B -->|no| A`;

const SEQUENCE = `sequenceDiagram
  Ana->>Korvel: Turn the open questions into issues
  Korvel->>Linear: Search
  Linear-->>Korvel: 12 results
  Korvel-->>Ana: I propose one new issue`;

/**
 * The broken sample opens a bracket after A and never closes it. It is written in braces because a
 * plain JSX attribute would keep \n as two characters instead of a line break.
 */
function Diagrams() {
  return (
    <>
      <Specimen title="Diagram" note="The picture follows its code." className="block">
        <Diagram initial={FLOWCHART} />
      </Specimen>
      <Specimen title="Sequence" className="block">
        <Diagram initial={SEQUENCE} />
      </Specimen>
      <Specimen title="Wrong code" className="block">
        <Diagram initial={"flowchart LR\n  A[Write --> B"} />
      </Specimen>
      <Specimen title="No code" className="block">
        <Diagram initial="" />
      </Specimen>
    </>
  );
}

/**
 * The text goes both to the hook that draws and to the preview, so the two get the same code in
 * the same render. The initial prop only seeds the state; changing it later has no effect on a
 * mounted pair.
 */
function Diagram({ initial }: { initial: string }) {
  const [code, setCode] = useState(initial);
  // Any theme value other than "dark" draws the light picture.
  const { value: theme } = useTheme();
  return (
    <div className="grid grid-cols-2 items-start gap-4 max-sm:grid-cols-1">
      <Textarea
        aria-label="Code"
        className="font-mono text-xs"
        rows={6}
        value={code}
        onChange={(event) => setCode(event.target.value)}
      />
      <div className="min-w-0 rounded-lg border border-border">
        <MermaidPreview {...useMermaidSvg(code, theme === "dark")} code={code} />
      </div>
    </div>
  );
}

export default { title: "Diagrams", view: Diagrams };

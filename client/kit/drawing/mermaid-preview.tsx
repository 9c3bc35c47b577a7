import type { MermaidPicture } from "./use-mermaid-svg";

export interface MermaidPreviewProps extends MermaidPicture {
  /** What the picture is drawn from. */
  readonly code: string;
}

/** A diagram's picture, or why there is none. */
export function MermaidPreview({ svg, error, code }: MermaidPreviewProps) {
  if (error) {
    return (
      <div className="p-4 text-destructive text-sm">
        <p className="font-medium">Invalid Mermaid syntax</p>
        <pre className="mt-1 whitespace-pre-wrap break-words font-mono text-xs">{error}</pre>
      </div>
    );
  }
  if (!svg) {
    return (
      <p className="p-6 text-center text-muted-foreground text-sm">
        {code.trim() ? "Rendering diagram…" : "Write Mermaid code to see a diagram"}
      </p>
    );
  }
  return (
    <div
      className="flex justify-center-safe overflow-auto p-4 [&>svg]:h-auto [&>svg]:max-w-full"
      // biome-ignore lint/security/noDangerouslySetInnerHtml: pictures are made safe where they are drawn.
      dangerouslySetInnerHTML={{ __html: svg }}
    />
  );
}

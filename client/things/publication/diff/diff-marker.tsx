import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

/** What became of a text between two versions. */
export type DiffMark = "removed" | "added";

const LOOKS = {
  removed: { Element: "del", text: "Removed ", classes: "bg-removed text-removed-foreground" },
  added: {
    Element: "ins",
    text: "Added ",
    classes: "bg-added text-added-foreground no-underline forced-colors:underline",
  },
} as const;

interface DiffMarkerProps {
  /** Without one the content stands as it is. */
  readonly marker: DiffMark | undefined;
  /** For whole paragraphs. */
  readonly block?: boolean;
  readonly children: ReactNode;
}

/** Shows, and says, that something was added or removed. Draws an `ins` or a `del`. */
export function DiffMarker({ marker, block = false, children }: DiffMarkerProps) {
  if (!marker) return children;
  const { Element, text, classes } = LOOKS[marker];
  return (
    <Element className={cn("rounded-sm", classes, block && "-mx-1.5 block px-1.5 py-0.5")}>
      <span className="sr-only">{text}</span>
      {children}
    </Element>
  );
}

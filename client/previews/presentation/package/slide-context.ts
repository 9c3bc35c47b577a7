import type { PartRelationship } from "@/client/previews/package/part-relationships";
import type { PackageParts } from "@/shared/office-files/unpack-package";
import type { ColorScheme } from "./colors/read-color";
import type { PlaceholderDefinition } from "./placeholders";
import type { PresentationTheme } from "./theme";

export interface DeckSize {
  readonly width: number;
  readonly height: number;
}

/** What a part's fills, colours and texts are read with. */
export interface PartContext {
  readonly zip: PackageParts;
  readonly theme: PresentationTheme;
  /** The theme's colours, and the names that the part's master has for them. */
  readonly colorScheme: ColorScheme;
  readonly relationships: ReadonlyMap<string, PartRelationship>;
  readonly deckSize: DeckSize;
  /** The master's lists of text styles. */
  readonly textStyles: Element | undefined;
}

export interface SlideContext extends PartContext {
  readonly placeholderDefinitions: ReadonlyMap<string, PlaceholderDefinition>;
  /** Counted from 1. */
  readonly slideNumber: number;
  /** Awaited between two elements, since a slide can have thousands. */
  readonly pause: () => Promise<void> | undefined;
}

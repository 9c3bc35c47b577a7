/*
 * Draws a pill into an element that its caller owns and keeps. The kind of resource decides the
 * logo and the placeholder, the selection decides the words and the state classes, and a chevron
 * closes the row. Each call replaces the children, so it can be repeated on the same element.
 */
import { ASSETS, isStaticIconAddress } from "@/client/core/logos/logos";
import type { ResourcePillSelection } from "@/shared/document/schema/resource-pill";
import { pillSource, pillType } from "./pill-types";

const CHEVRON_URL = `${ASSETS}/icons/chevron-down.svg`;

export interface PillAttributes {
  readonly resourceType: string;
  readonly selectedOptions: readonly ResourcePillSelection[] | null;
}

/** Fills the element of a pill with what was chosen, or with what could be. */
export function renderResourcePill(
  element: HTMLElement,
  { resourceType, selectedOptions }: PillAttributes,
): void {
  const type = pillType(resourceType);
  // Null and an empty list both count as nothing chosen.
  const isSelected = Boolean(selectedOptions?.length);
  element.classList.add("resource-pill");
  element.classList.toggle("resource-pill--selected", isSelected);
  element.classList.toggle("resource-pill--placeholder", !isSelected);

  const label = document.createElement("span");
  label.className = "resource-pill-label";
  // A kind without a known list shows its raw name, and gets no logo below.
  label.textContent = isSelected
    ? (selectedOptions ?? []).map((option) => option.label).join(", ")
    : (type?.placeholder ?? resourceType);
  const logo = type && pillSource(type).logoUrl;
  element.replaceChildren(
    ...(logo ? [picture("resource-pill-icon", logo)] : []),
    label,
    picture("resource-pill-chevron", CHEVRON_URL),
  );
}

function picture(className: string, address: string): HTMLImageElement {
  const image = document.createElement("img");
  image.className = className;
  image.classList.toggle("resource-pill-monochrome", isStaticIconAddress(address));
  image.src = address;
  // The label already says it in words, so the picture stays silent for screen readers.
  image.alt = "";
  image.draggable = false;
  return image;
}

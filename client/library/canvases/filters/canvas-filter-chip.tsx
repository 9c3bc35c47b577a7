/*
 * Maps a filter kind to its component and passes on whether the chip is forced open, so the filter
 * bar can draw chips without knowing the components.
 */
import type { ComponentType } from "react";
import { CanvasCreatorFilter } from "./canvas-creator-filter";
import { CanvasDateFilter } from "./canvas-date-filter";
import type { CanvasFilterProps } from "./canvas-filter";
import type { CanvasFilterKind } from "./canvas-filter-kinds";
import { CanvasFolderFilter } from "./canvas-folder-filter";
import { CanvasSharedWithFilter } from "./canvas-shared-with-filter";
import { CanvasSourceFilter } from "./canvas-source-filter";
import { CanvasTypeFilter } from "./canvas-type-filter";

/**
 * The Record type makes a kind without a component a type error.
 */
const FILTERS: Readonly<Record<CanvasFilterKind, ComponentType<CanvasFilterProps>>> = {
  date: CanvasDateFilter,
  type: CanvasTypeFilter,
  shared_with: CanvasSharedWithFilter,
  creator: CanvasCreatorFilter,
  source: CanvasSourceFilter,
  folder: CanvasFolderFilter,
};

interface CanvasFilterChipProps {
  readonly filterKey: CanvasFilterKind;
  /** Opens a filter that somebody has just added. */
  readonly forceOpen: boolean;
  /**
   * Handed on only while forceOpen is true; otherwise the filter keeps its open state to itself.
   */
  readonly onForceOpenChange: (open: boolean) => void;
}

/** The chip of a filter, there only while it narrows the list or is open. */
export function CanvasFilterChip({ filterKey, forceOpen, onForceOpenChange }: CanvasFilterChipProps) {
  // JSX needs the capital letter to treat this as a component. Below, a false forceOpen becomes
  // undefined, because false would hold the chip shut while undefined lets it open by click.
  const Filter = FILTERS[filterKey];
  return (
    <Filter
      hideWhenInactive
      open={forceOpen || undefined}
      onOpenChange={forceOpen ? onForceOpenChange : undefined}
    />
  );
}

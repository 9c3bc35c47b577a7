/** The place of a change, in percent of the document's height. */
export interface DiffMarker {
  readonly top: number;
  readonly height: number;
  readonly type: "added" | "removed";
}

/** Closer than so, two markers look like one that is damaged. */
const MERGE_THRESHOLD = 0.5;

/** Joins markers of one type that touch or nearly do, such as the lines of one paragraph. */
export function joinNearMarkers(markers: readonly DiffMarker[]): DiffMarker[] {
  const joined: DiffMarker[] = [];
  for (const marker of markers.toSorted((one, other) => one.top - other.top)) {
    const last = joined.at(-1);
    if (!last || marker.top - (last.top + last.height) >= MERGE_THRESHOLD) {
      joined.push(marker);
      continue;
    }
    const bottom = Math.max(last.top + last.height, marker.top + marker.height);
    joined[joined.length - 1] = { ...last, height: bottom - last.top };
  }
  return joined;
}

/** Makes bands that don't overlap: where several markers lie, the highest one shows. */
export function mergeDiffMarkers(markers: readonly DiffMarker[]): DiffMarker[] {
  const edges = [...new Set(markers.flatMap(({ top, height }) => [top, top + height]))].sort((a, b) => a - b);
  const merged: DiffMarker[] = [];
  for (const [index, top] of edges.entries()) {
    const bottom = edges[index + 1];
    const shown = bottom === undefined ? undefined : highestAt(markers, (top + bottom) / 2);
    if (bottom === undefined || !shown) continue;
    const height = bottom - top;
    const last = merged.at(-1);
    if (last?.type === shown.type && top - (last.top + last.height) < MERGE_THRESHOLD) {
      merged[merged.length - 1] = { ...last, height: last.height + height };
    } else {
      merged.push({ top, height, type: shown.type });
    }
  }
  return merged;
}

function highestAt(markers: readonly DiffMarker[], place: number): DiffMarker | undefined {
  let highest: DiffMarker | undefined;
  for (const marker of markers) {
    const isThere = marker.top <= place && place <= marker.top + marker.height;
    if (isThere && (!highest || marker.height > highest.height)) highest = marker;
  }
  return highest;
}

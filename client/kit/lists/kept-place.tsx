import { Component, type ReactNode, type RefObject } from "react";

interface KeptPlaceProps {
  readonly scrollRootRef: RefObject<HTMLElement | null> | undefined;
  readonly isFetching: boolean;
  readonly children: ReactNode;
}

interface Place {
  readonly scrollTop: number;
  readonly scrollHeight: number;
}

/**
 * Holds what the reader sees in place while a loaded page is drawn above it. A class, because only classes are told
 * right before the page changes: a position taken any earlier would undo what the reader scrolled since, and count
 * rows that came in below.
 */
export class KeptPlace extends Component<KeptPlaceProps> {
  override getSnapshotBeforeUpdate(previous: KeptPlaceProps): Place | null {
    const container = this.props.scrollRootRef?.current;
    const hasLoaded = previous.isFetching && !this.props.isFetching;
    return container && hasLoaded
      ? { scrollTop: container.scrollTop, scrollHeight: container.scrollHeight }
      : null;
  }

  override componentDidUpdate(_props: KeptPlaceProps, _state: unknown, place: Place | null) {
    const container = this.props.scrollRootRef?.current;
    if (!container || !place) return;
    const growth = container.scrollHeight - place.scrollHeight;
    if (growth !== 0) {
      container.scrollTo({ top: Math.max(0, place.scrollTop + growth), behavior: "instant" });
    }
  }

  override render() {
    return this.props.children;
  }
}

interface CanvasNavigationState {
  /** By canvas id, what the view that opens a canvas tells its page. */
  readonly memoNavigationData?: Readonly<Record<string, object>>;
}

/** Passes what was meant for one canvas on to another; what the other was told already counts more. */
export function moveMemoNavigationData<State extends CanvasNavigationState>(
  state: State,
  fromCanvasId: string,
  toCanvasId: string,
): State {
  const { [fromCanvasId]: moved, ...others } = state.memoNavigationData ?? {};
  if (!moved || fromCanvasId === toCanvasId) return state;
  const data = { ...others, [toCanvasId]: { ...moved, ...others[toCanvasId] } };
  return { ...state, memoNavigationData: data };
}

import type { AnyRouter, RegisteredRouter } from "@tanstack/react-router";

/** The window's router as one tab sees it. */
export interface TabRouter {
  readonly router: RegisteredRouter;
  /** From now on the tab's page stays as it is, wherever the window goes. */
  readonly hold: () => void;
  /** From now on the page follows the window. */
  readonly follow: () => void;
}

type RouterState = AnyRouter["state"];

/** The router's stores as its hooks use them. */
export interface Source<Value> {
  readonly get: () => Value;
  readonly subscribe: (listener: () => void) => { readonly unsubscribe: () => void };
}

export function createTabRouter(router: RegisteredRouter): TabRouter {
  const live = router.stores;
  let held: RouterState | undefined;
  const listeners = new Set<() => void>();

  function seenByTab<Value>(store: object, ofHeld: (state: RouterState) => Value): Source<Value> {
    const source = store as Source<Value>;
    return {
      get: () => (held ? ofHeld(held) : source.get()),
      subscribe: (listener) => {
        const subscription = source.subscribe(() => {
          if (!held) listener();
        });
        listeners.add(listener);
        return {
          unsubscribe: () => {
            listeners.delete(listener);
            subscription.unsubscribe();
          },
        };
      },
    };
  }

  const matchStores = new Map<string, Source<unknown>>();
  const getMatchStore = (routeId: string) => {
    const known = matchStores.get(routeId);
    if (known) return known;
    const store = seenByTab(live.getMatchStore(routeId), ({ matches }) =>
      matches.find((match) => match.routeId === routeId),
    );
    matchStores.set(routeId, store);
    return store;
  };
  const stores = {
    ...live,
    getMatchStore,
    __store: seenByTab(live.__store, (state) => state),
    ids: seenByTab(live.ids, ({ matches }) => matches.map(({ routeId }) => routeId)),
    location: seenByTab(live.location, ({ location }) => location),
    matches: seenByTab(live.matches, ({ matches }) => matches),
    resolvedLocation: seenByTab(live.resolvedLocation, ({ resolvedLocation }) => resolvedLocation),
    status: seenByTab(live.status, ({ status }) => status),
  };

  return {
    // Everything else, such as navigating, is done by the window's router itself.
    router: Object.create(router, { stores: { value: stores } }),
    hold() {
      const state = router.state;
      held ??= {
        ...state,
        status: "idle",
        isLoading: false,
        location: state.resolvedLocation ?? state.location,
      };
    },
    follow() {
      if (!held) return;
      held = undefined;
      for (const listener of [...listeners]) listener();
    },
  };
}

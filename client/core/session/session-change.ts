type Callback = () => void;

const callbacks = new Set<Callback>();
let cleanup: Callback | undefined;
let identity: object = {};

/** Stands for the signed-in session: two results are the same object as long as nobody signed out or switched. */
export function getSessionIdentity(): object {
  return identity;
}

/**
 * Runs the callback when the person at this window signs out or switches accounts, while storage still holds what is
 * theirs and before a request of the next one. Gives the function that ends the subscription.
 */
export function onSessionChange(callback: Callback): () => void {
  callbacks.add(callback);
  return () => callbacks.delete(callback);
}

export function announceSessionChange(): void {
  identity = {};
  for (const callback of [...callbacks]) callback();
}

/** The page's one step that runs after storage was cleared; a new one takes the place of the old. */
export function registerSignOutCleanup(callback: Callback): void {
  cleanup = callback;
}

export function runSignOutCleanup(): void {
  cleanup?.();
}

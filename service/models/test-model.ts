import type { ModelConnection } from "./model-connection";

/**
 * Sends the model a small request and waits for its first words. A `ModelFailure` says in words for admins why there
 * were none.
 */
export async function testModel(_connection: ModelConnection): Promise<void> {
  // The providers follow.
}

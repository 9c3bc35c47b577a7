import { expect } from "vitest";
import { areOwnChangesUnderWay } from "@/client/core/api/own-changes";

/** Waits for the answers to all that the page has changed. On a busy machine they would reach the next test's page. */
export async function changesAnswered(): Promise<void> {
  await expect.poll(areOwnChangesUnderWay).toBe(false);
}

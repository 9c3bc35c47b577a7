/*
 * Checks that in a plain browser page `appBridge` can be called without a host: requests resolve
 * to undefined and sending reports false.
 */
import { expect, it } from "vitest";
import { env } from "@/shared/env/page-env";
import { appBridge } from "./app-bridge";

it("lets a page in a browser call its host, who does nothing", async () => {
  expect([env.DESKTOP_ENV, env.KORVEL_API_BASE_URL]).toEqual([false, `${location.origin}/api`]);
  expect(await appBridge.invoke("get-debug-data")).toBeUndefined();
  expect(appBridge.send("app-did-boot")).toBe(false);
  expect(() => appBridge.on("sign-out", () => {})()).not.toThrow();
});

/*
 * Renders the restriction hooks in a browser against a fake service and checks what they send and
 * show. Both tests share the app's query client through the wrapper, because the hooks also write
 * to that client directly. The first follows an unsaved edit while the hook moves from one group
 * to another, the second follows a reset from the request to the state that is shown.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { AccessLevelKey, LabelledRestrictionPolicy } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { fakeService } from "@/client/testing/fake-service";
import {
  useGroupRestrictionsState,
  useOrganizationRestrictions,
  useOrgRestrictionsState,
} from "./use-org-restrictions-state";

// Only these two timers are faked, so promises and the requests still run by themselves.
beforeEach(() => void vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }));
afterEach(() => {
  vi.useRealTimers();
  // The client outlives a single test, so answers left in its cache would reach the next one.
  appQueryClient.clear();
});

const policy = (key: AccessLevelKey): LabelledRestrictionPolicy => ({ default_access: { key, label: key } });
const wrapper = ({ children }: { readonly children: ReactNode }) => (
  <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>
);

test("an edit that still waits goes to its own group when another one opens", async () => {
  const saved: unknown[] = [];
  const save = (name: string) => async (request: Request) => {
    const body = await request.json();
    saved.push([name, body.policy.default_access]);
    return Response.json({ data: {} });
  };
  fakeService({ "PATCH /groups/a": save("a"), "PATCH /groups/b": save("b") });
  const groups = {
    a: policy("full_access"),
    b: policy("no_access"),
  };
  const { result, rerender, act } = await renderHook(
    (id: keyof typeof groups = "a") => useGroupRestrictionsState(id, groups[id], null),
    { wrapper, initialProps: "a" },
  );
  // The faked clock stands still, so the edit is still unsaved when the group changes.
  await act(() => result.current.setDefaultAccess("read_only"));
  await rerender("b");
  expect(result.current.state.defaultAccess).toBe("no_access");
  // Gives a late second save, or one sent to group b, the time to show up in the list.
  await vi.advanceTimersByTimeAsync(500);
  await vi.waitFor(() => expect(saved).toEqual([["a", "read_only"]]));
});

test("an organisation's policy goes back to its default and shows what the service answers", async () => {
  let stored: LabelledRestrictionPolicy | null = policy("read_only");
  const bodies: unknown[] = [];
  fakeService({
    "GET /restrictions/organization": () => Response.json({ data: { policy: stored } }),
    "PATCH /restrictions/organization": async (request: Request) => {
      bodies.push(await request.json());
      stored = null;
      return Response.json({ data: { policy: stored } });
    },
  });
  const { result, act } = await renderHook(
    () => {
      const restrictions = useOrganizationRestrictions().data?.data;
      // Once the cached record holds a null policy, the last argument turns false, which
      // `isDefault` depends on.
      return useOrgRestrictionsState(restrictions?.policy, "policy", null, Boolean(restrictions?.policy));
    },
    { wrapper },
  );
  await vi.waitFor(() => expect(result.current.matchesPolicy(policy("read_only"))).toBe(true));
  expect(result.current.isDefault).toBe(false);
  await act(() => result.current.resetToDefault());
  expect(bodies).toEqual([{ policy: null }]);
  expect(result.current.isDefault).toBe(true);
});

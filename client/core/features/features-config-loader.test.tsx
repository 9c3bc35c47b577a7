import { QueryClientProvider } from "@tanstack/react-query";
import { getDefaultStore } from "jotai";
import { beforeEach, expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { CurrentUser } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { sessionAtom } from "@/client/core/session/session";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { DEFAULT_FEATURES_CONFIG } from "./features-config";
import { FeaturesConfigLoader, requestFeaturesConfigRefresh } from "./features-config-loader";
import {
  featuresConfigAtom,
  getMaxFileSize,
  storedFeatures,
  useFeaturesVerifiedForUser,
  useUserFeatures,
} from "./features-store";

const person = (id: string): CurrentUser => ({
  id,
  email: `${id}@x.example`,
  role: "member",
  organization_id: "org_1",
});

function signIn(user: CurrentUser | null, isLoading = false) {
  const store = getDefaultStore();
  store.set(sessionAtom, { ...store.get(sessionAtom), user, isLoading });
}

beforeEach(() => {
  localStorage.clear();
  appQueryClient.clear();
});

/** The switches as views see them, with the loader beside them. */
function openWindow() {
  return renderHook(() => ({ features: useUserFeatures(), isVerified: useFeaturesVerifiedForUser("ana") }), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={appQueryClient}>
        <FeaturesConfigLoader />
        {children}
      </QueryClientProvider>
    ),
  });
}

test("last time's switches apply at once, the service's when it answers, and nobody sees another person's", async () => {
  setStorageItem({ key: "user", value: person("ana") });
  setStorageItem({ key: "features-config", value: { userId: "ana", data: [{ handle: "staff", value: 1 }] } });
  getDefaultStore().set(featuresConfigAtom, storedFeatures());
  signIn(null, true);
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  const service = fakeService({
    "GET /features": async () => {
      await held;
      return Response.json({
        data: [
          { handle: "home_feed", value: "on" },
          { handle: "staff", value: 0 },
        ],
      });
    },
  });
  const { result, act } = await openWindow();
  await act(() => signIn(person("ana")));
  expect(result.current).toEqual({ features: { staff: true }, isVerified: false });

  release();
  await expect
    .poll(() => result.current)
    .toEqual({ features: { home_feed: true, staff: false }, isVerified: true });
  expect(service.requests).toHaveLength(1);
  await act(() => requestFeaturesConfigRefresh(appQueryClient));
  await expect.poll(() => service.requests.length).toBe(2);

  service.answers["GET /features"] = () => refuse(500);
  await act(() => signIn(person("ben")));
  expect(result.current).toEqual({ features: null, isVerified: false });
  expect(getDefaultStore().get(featuresConfigAtom).snapshot).toEqual(DEFAULT_FEATURES_CONFIG);
});

test("a stored snapshot of somebody else isn't used", () => {
  setStorageItem({ key: "user", value: person("ben") });
  setStorageItem({ key: "features-config", value: { userId: "ana", data: [{ handle: "staff", value: 1 }] } });
  expect(storedFeatures().snapshot.features).toEqual({});
});

test("a configuration counts as it came, but nobody is left without an upload limit", () => {
  setStorageItem({ key: "features-config", value: { userId: null, data: [], config: { max_file_size: 0 } } });
  getDefaultStore().set(featuresConfigAtom, storedFeatures());
  expect(storedFeatures().snapshot.config).toEqual({ max_file_size: 0 });
  expect(getMaxFileSize()).toBe(10_485_760);
});

/*
 * Checks how defaults, stored overrides and later changes combine in the configuration record, how
 * the client's version is formed and which hosts belong to the web app. The record tests each
 * build a new record through `openEnv`, over a storage in memory, so overrides don't leak from one
 * test to another.
 */
import { describe, expect, it } from "vitest";
import { overridableEnv } from "./overrides";
import { envDefaults, isEnvKeyOverridable } from "./record";
import { deriveClientVersion } from "./version";
import { isDevelopmentWebHost, isKnownWebHost } from "./web-client";

/**
 * Null means that nothing is stored. The returned `storage` is the object that the record writes
 * to, so a test can look at what was saved.
 */
function openEnv(stored: string | null) {
  const storage = { text: stored };
  const record = overridableEnv(
    envDefaults({
      serviceUrl: "https://korvel.example/home",
      isDesktop: true,
      isProduction: true,
      environmentName: "production",
      basePath: "/",
    }),
    {
      read: () => storage.text,
      write: (text) => {
        storage.text = text;
      },
      remove: () => {
        storage.text = null;
      },
    },
  );
  return { ...record, storage };
}

describe("the record", () => {
  it("takes every service address from the one service", () => {
    // The defaults use the origin alone, so `/home` is dropped, and `https` turns into `wss` for
    // the socket.
    expect(openEnv(null).env).toMatchObject({
      KORVEL_API_BASE_URL: "https://korvel.example/api",
      COLLABORATION_SERVER_BASE_URL: "wss://korvel.example/ws",
    });
  });

  it("lets every stored value but null replace the default", () => {
    const stored = {
      LOG_LEVEL: null,
      LOG_INGEST_URL: "",
      SSE_OUTAGE_DURATION_MS: 0,
      NOTIF_WINDOW_DEV_TOOLS: true,
    };
    // Null falls through to the default, which is undefined for `LOG_LEVEL`; 0 and true stay, as
    // they aren't nullish.
    expect(openEnv(JSON.stringify(stored)).env).toMatchObject({ ...stored, LOG_LEVEL: undefined });
  });

  // The first text is no JSON; the others are, but hold no object with keys.
  it.each(["{", "[1]", "null", '"text"'])("starts without overrides when they read %s", (text) => {
    const { env, getEnvOverrides } = openEnv(text);
    expect(env.SSE_DROP_PROBABILITY).toBe(0);
    expect(getEnvOverrides()).toEqual({});
  });

  it("isn't led astray by what is no address, set now or stored before", () => {
    const stored = { KORVEL_SERVER_BASE_URL: "nonsense", LOG_INGEST_URL: "logs", LOG_LEVEL: "warn" };
    const { env, setEnvOverride } = openEnv(JSON.stringify(stored));
    const service = "https://korvel.example";
    // An empty default marks a key as one for addresses, so `logs` is dropped. `LOG_LEVEL` has no
    // default and takes any text.
    expect(env).toMatchObject({ KORVEL_SERVER_BASE_URL: service, LOG_INGEST_URL: "", LOG_LEVEL: "warn" });
    // `localhost:4600` parses as a URL with the scheme `localhost:`, so it is the check for http
    // or ws that refuses it.
    for (const refused of ["localhost:4600", ""]) setEnvOverride("KORVEL_SERVER_BASE_URL", refused);
    expect(env.KORVEL_SERVER_BASE_URL).toBe(service);
    setEnvOverride("KORVEL_SERVER_BASE_URL", "http://localhost:4600");
    expect(env.KORVEL_SERVER_BASE_URL).toBe("http://localhost:4600");
  });

  it("follows overrides at once and forgets them for good", () => {
    const { env, setEnvOverride, clearEnvOverrides, getEnvOverrides, storage } = openEnv(null);
    // Fetched before the change on purpose: clearing must empty this same object, not put a new
    // one in its place.
    const overrides = getEnvOverrides();
    setEnvOverride("LOG_LEVEL", "warn");
    expect(env.LOG_LEVEL).toBe("warn");
    expect(storage.text).toBe('{"LOG_LEVEL":"warn"}');
    clearEnvOverrides();
    expect([env.LOG_LEVEL, storage.text, overrides]).toEqual([undefined, null, {}]);
  });

  it("keeps what the build decides out of the editors", () => {
    expect(["PROD", "DESKTOP_ENV", "LOG_LEVEL"].filter(isEnvKeyOverridable)).toEqual(["LOG_LEVEL"]);
  });
});

describe("the client's version", () => {
  // A release version returns before the date is looked at, so the empty date in the second case
  // does no harm.
  it.each([
    { version: "1.2.3-dev", date: "20260105", expected: "1.2.3-s20260105.0" },
    { version: "1.2.3-s20260105.4", date: "", expected: "1.2.3-s20260105.4" },
  ])("of $version is $expected", ({ version, date, expected }) => {
    expect(deriveClientVersion(version, date)).toBe(expected);
  });

  it("needs a whole date for a development build", () => {
    expect(() => deriveClientVersion("1.2.3-dev", "2026-1-5")).toThrow(
      'Invalid UTC date "2026-1-5", expected YYYYMMDD',
    );
  });
});

// Slots run from 1 to 10, which makes `slot-11` the first name outside.
it.each([
  { host: "korvel.example", isKnown: true, isDevelopment: false },
  { host: "slot-10.korvel-dev.example", isKnown: true, isDevelopment: true },
  { host: "slot-11.korvel-dev.example", isKnown: false, isDevelopment: false },
])("knows the web app's hosts: $host", ({ host, isKnown, isDevelopment }) => {
  expect([isKnownWebHost(host), isDevelopmentWebHost(host)]).toEqual([isKnown, isDevelopment]);
});

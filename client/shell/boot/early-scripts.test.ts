/*
 * Fetches the scripts served under /boot/ as text and runs each through new Function, so a case
 * decides what storage, system theme or address the script finds. The overlay script works on the
 * real sessionStorage and document, which is why both are tidied after each test.
 */
import { afterEach, expect, test, vi } from "vitest";

afterEach(() => {
  sessionStorage.clear();
  localStorage.clear();
  document.getElementById("account-switch-overlay")?.remove();
});

const source = async (name: string) => (await fetch(`/boot/${name}.js`)).text();

async function paintOverlay(marker: object): Promise<HTMLElement | null> {
  sessionStorage.setItem("account-switch", JSON.stringify(marker));
  new Function(await source("account-switch-overlay"))();
  return document.getElementById("account-switch-overlay");
}

test("a page that reloads into another account says so, in words and not in markup", async () => {
  const name = "<img src=x onerror=alert(1)>";
  const marker = {
    reloading: true,
    startedAt: Date.now(),
    organizationName: name,
    email: "ana@halden.example",
  };
  const overlay = await paintOverlay(marker);
  // Had the name been parsed as markup, the img would add nothing to textContent and the
  // comparison would fail.
  expect(overlay?.textContent).toBe(`Switching to ${name}ana@halden.example`);
});

test.each([
  ["is over", { reloading: true, startedAt: Date.now() - 15_001 }],
  ["hasn't begun to reload", { reloading: false, startedAt: Date.now() }],
])("a switch that %s leaves the page alone", async (_, marker) => {
  expect(await paintOverlay(marker)).toBeNull();
});

// A stored choice is JSON, quotes included. With "system", with nothing stored, or with text that
// doesn't parse such as "{", the system's own scheme decides.
test.each([
  ['"dark"', "light", "dark"],
  ['"light"', "dark", "light"],
  ['"system"', "dark", "dark"],
  [null, "light", "light"],
  ["{", "dark", "dark"],
])("with %s chosen in a %s system the page starts %s", async (stored, system, expected) => {
  // Parameters named like the globals hide them within the script, so it reads the fakes passed
  // below.
  const run = new Function("localStorage", "matchMedia", await source("theme"));
  run({ getItem: () => stored }, () => ({ matches: system === "dark" }));
  expect(document.documentElement.dataset.theme).toBe(expected);
});

const WEB_APP = "https://korvel.example/home?tab=1";

test.each([
  ["takes the way to it", WEB_APP, "ana", "ana", `${WEB_APP}&korvel_rc=1`],
  ["is there already", `${WEB_APP}&korvel_rc=1`, "ana", "ana", undefined],
  ["has changed accounts", WEB_APP, "ben", "ana", undefined],
  ["is signed out", WEB_APP, "ana", undefined, undefined],
])("who takes release candidates and %s", async (_, address, routed, userId, expected) => {
  const stored = new Map([["korvel-rc-route", routed]]);
  if (userId) stored.set("user", JSON.stringify({ id: userId }));
  const replace = vi.fn();
  const run = new Function("location", "localStorage", await source("release-candidate-route"));
  run({ href: address, replace }, { getItem: (key: string) => stored.get(key) ?? null });
  // Flattened, one call gives a list with its address, and an empty list means that the page
  // stayed where it was.
  expect(replace.mock.calls.flat()).toEqual(expected ? [expected] : []);
});

import { expect, test } from "vitest";
import { splitAccountRoute } from "@/shared/address/account-parameter";
import { buildAppDeepLink } from "@/shared/address/app-link";
import { redactAddress } from "@/shared/address/redact-address";
import { findDeepLink, readDeepLink } from "./deep-link";

const ground = { scheme: "korvel", webBaseUrl: "https://app.korvel.example" };

test.each([
  ["korvel://auth/callback?exchange_token=a", { kind: "auth-callback", isImpersonation: false }],
  ["korvel://auth/callbacks?exchange_token=a", { kind: "unknown" }],
  ["korvel://app/m/memo_1?chatId=chat_1", { kind: "app", route: "/m/memo_1?chatId=chat_1" }],
  ["korvel://app", { kind: "app", route: "" }],
  ["korvel://app//evil.example/home", { kind: "unknown" }],
  ["korvel://application/home", { kind: "unknown" }],
  ["https://app.korvel.example", { kind: "universal", route: "/" }],
  ["https://app.korvel.example/wiki#top", { kind: "universal", route: "/wiki#top" }],
  ["https://app.korvel.example.evil.example/home", { kind: "unknown" }],
  ["https://app.korvel.example@evil.example/home", { kind: "unknown" }],
  ["korvel-dev://app/home", { kind: "unknown" }],
  ["not an address", { kind: "unknown" }],
])("%s is read as %o", (address, expected) => {
  expect(readDeepLink(address, ground)).toEqual(expected);
});

test("a start's link is found among its other arguments", () => {
  expect(findDeepLink(["korvel.exe", "--flag", "korvel://app/home"], ground)).toBe("korvel://app/home");
  expect(findDeepLink(["korvel.exe", "https://other.example/"], ground)).toBeUndefined();
});

test.each([
  ["korvel://auth/callback?exchange_token=secret&x=1", "korvel://auth/callback?exchange_token=&x="],
  ["korvel://app/home#access=secret", "korvel://app/home"],
  ["https://a.example/?secret", "https://a.example/?"],
  ["%%?a=secret?b=secret\n", "%%?a="],
])("%s is logged as %s", (address, expected) => {
  expect(redactAddress(address)).toBe(expected);
});

test.each([
  ["/m/memo_1?account=user_1", "/m/memo_1", "user_1"],
  ["/m/memo_1?chatId=c%201&account=user_1&x=#part", "/m/memo_1?chatId=c%201&x=#part", "user_1"],
  ["/m/memo_1?subaccount=user_1", "/m/memo_1?subaccount=user_1", null],
  ["", "", null],
])("the route %s goes to %s as %s", (address, route, userId) => {
  expect(splitAccountRoute(address)).toEqual({ route, userId });
});

test("a page's link into the client leads to the same page of the same account", () => {
  const link = readDeepLink(buildAppDeepLink("/m/memo_1?chatId=chat_1", "user_1", true), ground);
  expect(link.kind === "app" && splitAccountRoute(link.route)).toEqual({
    route: "/m/memo_1?chatId=chat_1",
    userId: "user_1",
  });
});

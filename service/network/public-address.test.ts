/*
 * Lists addresses with the verdict that `isPublicAddress` owes them, among them IPv6 forms that
 * are judged by the IPv4 address they hold.
 */
import { expect, test } from "vitest";
import { isPublicAddress } from "./public-address";

test.each([
  ["8.8.8.8", true],
  ["2606:4700::1111", true],
  ["::ffff:8.8.8.8", true],
  ["64:ff9b::808:808", true],
  ["2002:808:808::", true],
  ["127.0.0.1", false],
  ["10.1.2.3", false],
  ["100.64.0.1", false],
  ["169.254.169.254", false],
  ["0.0.0.0", false],
  ["::1", false],
  ["fd00::1", false],
  ["fe80::1%eth0", false],
  ["fec0::1", false],
  ["::ffff:a9fe:a9fe", false],
  ["64:ff9b::7f00:1", false],
  ["64:ff9b:1::808:808", false],
  ["2002:7f00:1::", false],
  ["", false],
])("the address %s lies in the Internet: %s", (address, isPublic) => {
  expect(isPublicAddress(address)).toBe(isPublic);
});

import { expect, test } from "vitest";
import { nameAvatarColors } from "./name-avatar-colors";

test("one name has one pair of colours, however it is written", () => {
  expect(nameAvatarColors("abc")).toEqual({ background: "#9ca5fc", foreground: "#0d1459" });
  expect(nameAvatarColors(" ABC ")).toEqual(nameAvatarColors("abc"));
  expect(nameAvatarColors("  ").background).toBe(nameAvatarColors(" ").background);
});

import type { Attribute } from "@tiptap/core";
import { isRecord } from "@/shared/plain-values";

type Check = (value: unknown) => boolean;

/**
 * Attributes that live in the shared document only: no HTML holds them. Each is named with its default. Windows send
 * what they like, so each admits values of its default's kind only, or what its own check lets through.
 */
export function unwritten<Defaults extends object>(
  defaults: Defaults,
  checks: { readonly [Name in keyof Defaults]?: Check } = {},
): Record<string, Partial<Attribute>> {
  return Object.fromEntries(
    Object.entries(defaults).map(([name, value]) => {
      const isSound = checks[name as keyof Defaults] ?? isLike(value);
      return [name, { default: value, rendered: false, validate: refuseUnless(isSound) }];
    }),
  );
}

/** A text or nothing where there is nothing by default. */
function isLike(usual: unknown): Check {
  if (usual === null) return (value) => value === null || typeof value === "string";
  return (value) => typeof value === typeof usual && value !== null;
}

const refuseUnless = (isSound: Check) => (value: unknown) => {
  if (!isSound(value)) throw new RangeError("An attribute can't hold this value");
};

export const isAnything: Check = () => true;

export const isNothingOr =
  (isSound: Check): Check =>
  (value) =>
    value === null || isSound(value);

export const isListOf =
  (isEntry: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(isEntry);

/** A record that has texts under these names. */
export const hasTexts =
  (...names: readonly string[]): Check =>
  (value) =>
    isRecord(value) && names.every((name) => typeof value[name] === "string");

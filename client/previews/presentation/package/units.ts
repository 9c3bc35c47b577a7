import { attributeOf, numberOf } from "@/client/previews/package/package-xml";

export const EMU_PER_POINT = 12_700;

const DEGREE_PARTS = 60_000;
const WHOLE = 100_000;

export function degreesOf(sixtyThousandths: number): number {
  return sixtyThousandths / DEGREE_PARTS;
}

export function radiansOf(sixtyThousandths: number): number {
  return (degreesOf(sixtyThousandths) * Math.PI) / 180;
}

/** An attribute in thousandths of a percent, as a fraction. Some writers put "50%" instead. */
export function fractionOf(element: Element | undefined, name: string, missing: number): number;
export function fractionOf(element: Element | undefined, name: string): number | undefined;
export function fractionOf(element: Element | undefined, name: string, missing?: number): number | undefined {
  const percent = /^\s*(-?[\d.]+)%\s*$/.exec(attributeOf(element, name) ?? "")?.[1];
  if (percent) return Number(percent) / 100;
  const value = numberOf(element, name);
  return value === undefined ? missing : value / WHOLE;
}

/** Hundredths of a point, as sizes of letters are given. */
export function emuOfHundredths(hundredths: number): number {
  return (hundredths / 100) * EMU_PER_POINT;
}

/** Whether an attribute is switched on, or nothing where it is missing. */
export function flagOf(element: Element | undefined, name: string): boolean | undefined {
  const value = attributeOf(element, name);
  return value === undefined ? undefined : value === "1" || value === "true";
}

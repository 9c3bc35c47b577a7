/*
 * Draws simple faces as SVG text, stores them as files and sets them as avatars in two
 * organizations. An organization's drawings are stored before its people are gone through, since a
 * person is given the id of a stored file. A drawing depends on nothing but its number, so each
 * run gives the same faces.
 */
import type { ServiceContext } from "../context";
import { newFile, storeFile } from "../files/files";
import { people } from "../records/people";
import { HALDEN } from "./halden";
import { NORTHWIND } from "./northwind";

const BACKGROUNDS = ["#e8dfd0", "#d5e0d6", "#d9dcec", "#ecd8d3", "#d3e1e6", "#e6dbe6"];
const SKINS = ["#f2cfb4", "#d9a47c", "#a9714b", "#70452c", "#f0bd9b"];
const HAIRS = ["#2c2320", "#6a4430", "#c58f4e", "#8c8681", "#a4492c"];
const CLOTHES = ["#4f5d75", "#8a5a44", "#3f6f5f", "#70587c", "#c0803a"];

/** Paths of a head's hair: short, long, a bun, curls. */
const HAIR_SHAPES = [
  "M29 44c-3-18 7-27 21-27s24 9 21 27c-4-9-8-12-21-12s-17 3-21 12Z",
  "M27 70c-5-30-2-53 23-53s28 23 23 53l-8-2V42c-4-6-9-8-15-8s-11 2-15 8v26Z",
  "M29 44c-3-15 4-23 14-25a7 7 0 1 1 14 0c10 2 17 10 14 25-4-9-8-12-21-12s-17 3-21 12Z",
  "M28 47a8 8 0 0 1-1-13 9 9 0 0 1 8-13 10 10 0 0 1 15-4 10 10 0 0 1 15 4 9 9 0 0 1 8 13 8 8 0 0 1-1 13c-3-9-8-14-22-14s-19 5-22 14Z",
];

const DRAWINGS = 24;
/**
 * Numbers 0 to 11 go to Northwind and 12 to 23 to Halden, so the two share no drawing.
 */
const NORTHWIND_DRAWINGS = 12;

/** Draws a few faces and gives them to most people; the others keep their initials. */
export function seedPortraits(service: ServiceContext): void {
  const { store } = service;
  store.transaction(() => {
    for (const [organizationId, from, to] of [
      [NORTHWIND, 0, NORTHWIND_DRAWINGS],
      [HALDEN, NORTHWIND_DRAWINGS, DRAWINGS],
    ] as const) {
      const portraits = Array.from({ length: to - from }, (_, index) => {
        const drawing = portrait(from + index);
        // The drawing is plain ASCII, so its length is also its size in bytes.
        const file = newFile(service, {
          organization_id: organizationId,
          owner_id: null,
          filename: `portrait-${from + index + 1}.svg`,
          content_type: "image/svg+xml",
          size: drawing.length,
        });
        return storeFile(service, { ...file, is_listed: false }, drawing);
      });
      const members = people(store)
        .list()
        .filter((person) => person.organization_id === organizationId && person.type === "user");
      for (const [index, person] of members.entries()) {
        if (index % 3 === 2) continue;
        // With more people than drawings it starts over: person 13, counted from 0, shares
        // portrait 1 with person 1.
        const file = portraits[index % portraits.length];
        if (file) people(store).patch(person.id, { avatar_file_id: file.id });
      }
    }
  });
}

function portrait(seed: number): string {
  // The step makes the lists advance at different speeds, and the added fifth shifts them after
  // every five drawings. Without it skin, hair and clothes, with five colours each, would repeat
  // together from drawing 5 on. Drawing 7 with step 3 gives 21 + 1 = 22, and 22 % 5 picks
  // CLOTHES[2].
  const pick = (from: readonly string[], step: number) =>
    from[(seed * step + Math.floor(seed / 5)) % from.length];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
  <rect width="100" height="100" fill="${pick(BACKGROUNDS, 1)}"/>
  <path d="M12 100c2-22 18-30 38-30s36 8 38 30Z" fill="${pick(CLOTHES, 3)}"/>
  <path d="M42 60h16v12a8 8 0 0 1-16 0Z" fill="${pick(SKINS, 2)}"/>
  <ellipse cx="50" cy="46" rx="19" ry="22" fill="${pick(SKINS, 2)}"/>
  <path d="${pick(HAIR_SHAPES, 1)}" fill="${pick(HAIRS, 1)}"/>
</svg>
`;
}

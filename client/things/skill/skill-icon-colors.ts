/** Two colours of the theme, as CSS takes them. */
export interface SkillIconColors {
  readonly background: string;
  readonly foreground: string;
}

const skillIconPalette: readonly SkillIconColors[] = [
  ...[1, 2, 3, 4, 5].map(chartColors),
  { background: "var(--color-main-100)", foreground: "var(--color-main-700)" },
  ...["success", "warning", "destructive"].map((tone) => ({
    background: `var(--color-${tone}-subtle)`,
    foreground: `var(--color-${tone}-subtle-foreground)`,
  })),
  { background: "var(--color-accent)", foreground: "var(--color-icon-stroke)" },
];

/** The colours of a skill's or template's tile: the same for the same name, everywhere. */
export function getSkillIconColors(key: string): SkillIconColors {
  let hash = 0;
  for (const character of key) hash = (Math.imul(hash, 31) + character.charCodeAt(0)) | 0;
  return skillIconPalette[Math.abs(hash) % skillIconPalette.length] as SkillIconColors;
}

/** The colours of charts are too pale for text. */
function chartColors(number: number): SkillIconColors {
  const color = `var(--color-chart-${number})`;
  return {
    background: `color-mix(in oklab, ${color} 18%, transparent)`,
    foreground: `color-mix(in oklab, ${color} 55%, var(--color-foreground))`,
  };
}

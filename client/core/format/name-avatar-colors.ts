/** The colours by which people are told apart: a light one, and a dark one for text on it. */
export interface NameAvatarColors {
  readonly background: string;
  readonly foreground: string;
}

/** The same pair for the same name, everywhere. Without a name it is another one each time. */
export function nameAvatarColors(name?: string | null): NameAvatarColors {
  const hue = name ? hueOf(name) : Math.floor(Math.random() * 360);
  return { background: hslToHex(hue, 95, 80), foreground: hslToHex(hue, 75, 20) };
}

function hueOf(name: string): number {
  const text = name.toLowerCase().trim();
  let hash = 0;
  for (let index = 0; index < text.length; index++) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return Math.abs(hash) % 360;
}

export function hslToHex(hue: number, saturation: number, lightness: number): string {
  const light = lightness / 100;
  const chroma = (1 - Math.abs(2 * light - 1)) * (saturation / 100);
  const second = chroma * (1 - Math.abs(((hue / 60) % 2) - 1));
  const sectors = [
    [chroma, second, 0],
    [second, chroma, 0],
    [0, chroma, second],
    [0, second, chroma],
    [second, 0, chroma],
    [chroma, 0, second],
  ];
  const channels = sectors[Math.floor(hue / 60) % 6] ?? [];
  const digits = channels.map((channel) =>
    Math.round((channel + light - chroma / 2) * 255)
      .toString(16)
      .padStart(2, "0"),
  );
  return `#${digits.join("")}`;
}

/** A text that grows without end, of which the beginning and the end are kept. */
export interface KeptEnds {
  add(text: string): void;
  read(): string;
  isCut(): boolean;
}

export function keepEnds(letters: number): KeptEnds {
  const half = letters / 2;
  let start = "";
  let end = "";
  let left = 0;
  return {
    add(text) {
      const room = half - start.length;
      start += text.slice(0, room);
      end += text.slice(Math.max(0, room));
      // Cut now and then: to do so at each letter would take long.
      if (end.length <= 2 * half) return;
      left += end.length - half;
      end = end.slice(-half);
    },
    read: () => (left > 0 ? `${start}\n[… ${left} characters left out …]\n${end}` : start + end),
    isCut: () => left > 0,
  };
}

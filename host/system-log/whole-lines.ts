/** Puts lines together again that a program's output brings in pieces. */
export class WholeLines {
  #incomplete = "";

  /** The lines that this piece has completed. */
  read(text: string): readonly string[] {
    const lines = (this.#incomplete + text).split("\n");
    this.#incomplete = lines.pop() ?? "";
    return lines;
  }
}

/** A PDF whose pages say their number and bear a black stamp in their top left corner. They are 300 by 600 points large. */
export function samplePdf(pageCount: number): Uint8Array<ArrayBuffer> {
  // Objects 1 to 4 are the catalog, the page tree, the stamp and its appearance, so pages begin at
  // 5 and take two numbers each: page 2 is object 7, with its text in 8.
  const pages = Array.from({ length: pageCount }, (_, index) => ({ id: 5 + index * 2, number: index + 1 }));
  const stamp = "0 0 60 60 re f";
  const objects = [
    "<< /Type /Catalog /Pages 2 0 R >>",
    `<< /Type /Pages /Count ${pageCount} /Kids [${pages.map(({ id }) => `${id} 0 R`).join(" ")}] >>`,
    "<< /Type /Annot /Subtype /Stamp /Rect [0 540 60 600] /F 4 /AP << /N 4 0 R >> >>",
    stream("/Type /XObject /Subtype /Form /BBox [0 0 60 60]", stamp),
    ...pages.flatMap(({ id, number }) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 300 600] /Contents ${id + 1} 0 R /Annots [3 0 R] /Resources << /Font << /F1 << /Type /Font /Subtype /Type1 /BaseFont /Helvetica >> >> >> >>`,
      stream("", `BT /F1 24 Tf 100 500 Td (This is page ${number}) Tj ET`),
    ]),
  ];
  let text = "%PDF-1.7\n";
  // Adds the objects to the text as it maps them. Offsets count characters, which equal bytes here
  // because the text is plain ASCII.
  const offsets = objects.map((object, index) => {
    const offset = text.length;
    text += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(offset).padStart(10, "0")} 00000 n \n`;
  });
  // Entry 0, the head of the free list, counts too.
  const size = objects.length + 1;
  // The text ends with the last object here, so its length is where "xref" will begin.
  const end = `trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${text.length}\n%%EOF`;
  return new TextEncoder().encode(`${text}xref\n0 ${size}\n0000000000 65535 f \n${offsets.join("")}${end}`);
}

function stream(entries: string, content: string): string {
  return `<< ${entries} /Length ${content.length} >>\nstream\n${content}\nendstream`;
}

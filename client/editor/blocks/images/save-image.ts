const UNNAMED = "image";

/** Saves a picture that the page shows. One whose server keeps its bytes from other pages is opened instead. */
export async function saveImage(address: string): Promise<void> {
  try {
    const answer = await fetch(address);
    if (!answer.ok) throw new Error(`The picture can't be read: ${answer.status}`);
    const url = URL.createObjectURL(await answer.blob());
    const link = document.createElement("a");
    link.href = url;
    link.download = fileName(address);
    link.click();
    URL.revokeObjectURL(url);
  } catch {
    window.open(address, "_blank", "noopener,noreferrer");
  }
}

function fileName(address: string): string {
  const { protocol, pathname } = new URL(address, document.baseURI);
  if (!protocol.startsWith("http")) return UNNAMED;
  try {
    return decodeURIComponent(pathname.split("/").pop() ?? "") || UNNAMED;
  } catch {
    return UNNAMED;
  }
}

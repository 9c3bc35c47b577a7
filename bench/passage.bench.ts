import { connectWindow } from "@/service/documents/testing";
import { INTERVIEW_NOTES } from "@/service/seeds/documents";
import { startTestService } from "@/service/testing";
import { type Figure, median } from "./figure";

const CHANGES = 40;

/** What it costs the service when the assistant changes one passage of 2,000 blocks that somebody has open. */
export default async function measurePassage(): Promise<Figure[]> {
  const service = await startTestService();
  const { socket, openText } = await connectWindow(service, "user_ana");
  let close = () => {};
  try {
    await new Promise<void>((resolve) => {
      const open = openText(INTERVIEW_NOTES, { onSynced: () => resolve() });
      close = () => open.destroy();
    });
    const times: number[] = [];
    for (let count = 0; count < CHANGES; count++) {
      const start = performance.now();
      service.writeCanvas(INTERVIEW_NOTES, (text) => withWords(text, count / CHANGES), "user_ana");
      times.push(performance.now() - start);
    }
    return [{ what: "one passage changed in 2,000 blocks", value: median(times), unit: "ms", limit: 10 }];
  } finally {
    close();
    socket.destroy();
    await service.stop();
  }
}

/** The text with some words more at the end of one line. */
function withWords(text: string, place: number): string {
  const line = text.indexOf(" the ", text.length * place);
  const end = text.indexOf("\n", line);
  return `${text.slice(0, end)} Asked again.${text.slice(end)}`;
}

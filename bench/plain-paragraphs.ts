const PARAGRAPHS = 2000;

const SENTENCES = [
  "Nobody reads more than a screen, and what is further down might as well not exist.",
  "Decisions get lost in chats, and two weeks later the same people discuss them again.",
  "A draft that several people can write in at once saves them a meeting a week.",
  "What they fear most is to overwrite each other, because it has happened to them.",
];

/** As long as documents get, and nothing but text: lists and quotes would cost any editor something too. */
export function plainParagraphs(): string {
  const paragraph = (index: number) => `${index + 1}. ${SENTENCES[index % SENTENCES.length]}`;
  return Array.from({ length: PARAGRAPHS }, (_, index) => `Note ${paragraph(index)}`).join("\n\n");
}

/**
 * Lists the credits from top to bottom, one string a line; an empty one has no dots but still
 * takes a line's height. At 33 characters the rule is the longest line, and the longest sets the
 * dot size: anything longer may shrink all the text.
 */
const RULE = "─".repeat(33);

const MAKERS = ["Mara", "Jonas", "Aiko", "Tomas", "Leila", "Emeka", "Sofia", "Ravi", "Ingrid"];

/** What rolls over the screen, in letters that the pixel font has. */
export const creditsLines: readonly string[] = [
  ...blank(5),
  RULE,
  ...blank(2),
  "Korvel",
  ...blank(4),
  "Where people and agents work",
  ...blank(2),
  RULE,
  ...blank(2),
  "We build the room in which teams",
  "and their agents can do the",
  "finest work.",
  ...blank(5),
  "Nobody should have to hunt",
  "for what matters.",
  ...blank(2),
  RULE,
  ...blank(2),
  "Proudly built by",
  ...blank(2),
  ...MAKERS.flatMap((name) => [name, ...blank(2)]),
  RULE,
  ...blank(3),
  "If this excites you,",
  "we'd love to hear from you",
  ...blank(4),
  "hello@korvel.example",
  ...blank(3),
  RULE,
  ...blank(5),
  "ESC to exit",
  ...blank(6),
];

function blank(count: number): string[] {
  return Array.from({ length: count }, () => "");
}

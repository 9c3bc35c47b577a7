/*
 * Makes the contents of those sample files that are text or can be built in memory. The large
 * table and the long source file are generated from the constants at the top, the notes and the
 * web page are written out, and the two locked documents hold just enough structure to look
 * encrypted. Nothing here reads a clock or a random source, so the output is the same each time.
 */
import { DAY_MS } from "@/shared/durations";

const READING_COUNT = 100_000;
/**
 * Has to divide the number of readings evenly: 100,000 / 400 gives 250 whole days, from 1 January
 * to 7 September 2026.
 */
const READINGS_A_DAY = 400;
const FIRST_READING = Date.UTC(2026, 0, 1);

/**
 * With 400 readings a day this is 216,000 ms, or 3 minutes and 36 seconds.
 */
const READING_GAP_MS = DAY_MS / READINGS_A_DAY;
const RULE_COUNT = 2_500;

/**
 * The third name contains a comma and so carries its own CSV quotes, without which its row would
 * have a column too many.
 */
const PLACES = ["North quay", "Fish market", '"Old hall, west"', "Ferry"];

/** A table of 100,000 rows: on each day the same ones, since every new workspace waits for them. */
export function readings(): string {
  // The rows of one day without their date, built once and used again for each day.
  const ofDay = Array.from({ length: READINGS_A_DAY }, (_, index) => {
    // Counted from the epoch, so only the time of day matters. The slice keeps the T: index 1
    // gives "T00:03", to which a date can be joined directly.
    const time = new Date(index * READING_GAP_MS).toISOString().slice(10, 16);
    // Stays between 1.00 and 3.00.
    const metres = (2 + Math.sin(index / 23)).toFixed(2);
    // The note is filled at 0, 100, 200 and 300, so four times a day, and is otherwise empty.
    return `${time},${PLACES[index % PLACES.length]},${metres},${index % 100 === 0 ? "checked" : ""}\n`;
  });
  let table = "time,place,metres,note\n";
  for (let day = 0; day < READING_COUNT / READINGS_A_DAY; day += 1) {
    const date = new Date(FIRST_READING + day * DAY_MS).toISOString().slice(0, 10);
    // Each row ends in a line break, so joining with the date puts it at the start of every row
    // but the first, which gets it from the left side.
    table += date + ofDay.join(date);
  }
  return table;
}

/** 20,000 lines of code. */
export function rules(): string {
  // Placeholders without a backslash are filled now, those with one remain in the generated code.
  // Index 10 gives tour11 with 18 seats and a lowest tide of 1.1. Each rule takes eight lines, the
  // empty one included.
  return Array.from(
    { length: RULE_COUNT },
    (_, index) => `/** Tour ${index + 1} goes out only when the tide allows it. */
export function tour${index + 1}(tide: number, guests: readonly string[]): string | null {
  const seats = ${8 + (index % 50)};
  if (tide < ${(1 + (index % 9) / 10).toFixed(1)}) return null;
  const boat = guests.length > seats ? "Freja" : "Alma";
  return \`\${boat} leaves with \${guests.length} of \${seats} guests\`;
}

`,
  ).join("");
}

export function notesText(): string {
  return `# Notes of the season

The **old hall** was booked twice in July. We moved one group to the *fish market*, and they stayed there.

## What to keep

- [x] The late tour on Fridays
- [ ] The map, with the new landing
- A guide for every twenty guests

| Month | Tours | Guests |
| --- | ---: | ---: |
| June | 31 | 510 |
| July | 44 | 720 |

\`\`\`ts
const isFull = guests.length >= seats;
\`\`\`

> Fog in the morning, sun at noon.

See [the harbour's page](https://harbour.northwind.example) for the tides.
`;
}

/** A page with a script and a style of its own. */
export const TIDES_PAGE = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Tides</title>
<style>
body { font: 16px/1.5 system-ui, sans-serif; margin: 40px auto; max-width: 640px; padding: 0 20px; color: #1f2937; background: #ffffff; }
.days { display: grid; grid-template-columns: repeat(4, 1fr); gap: 12px; }
.day { background: #dfeaf0; border-radius: 8px; padding: 16px; }
button { font: inherit; padding: 8px 16px; border: 0; border-radius: 8px; background: #2c5a57; color: #ffffff; }
footer { margin-top: 900px; }
</style>
</head>
<body>
<h1>Tides of the week</h1>
<p>High water at the north quay. <a href="https://harbour.northwind.example">The harbour's own table</a></p>
<div class="days" id="days"></div>
<p><button id="next">Next week</button></p>
<footer>Times are local.</footer>
<script>
let week = 1;
function draw() {
  document.getElementById("days").innerHTML = ["Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"]
    .map((day, index) => '<div class="day"><strong>' + day + "</strong><br>" + ((week * 3 + index) % 12 + 1) + ":40</div>")
    .join("");
}
document.getElementById("next").addEventListener("click", () => { week += 1; draw(); });
draw();
</script>
</body>
</html>
`;

/** It asks for a password that nobody knows. */
export function lockedPdf(): string {
  // 32 bytes written as hex, used for both password entries of the encryption dictionary.
  const unknown = "5a".repeat(32);
  return `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 420 595]>>endobj
4 0 obj<</Filter/Standard/V 1/R 2/O<${unknown}>/U<${unknown}>/P -4>>endobj
trailer<</Root 1 0 R/Encrypt 4 0 R/ID[<${"ab".repeat(16)}><${"ab".repeat(16)}>]>>
%%EOF
`;
}

/** Office programs put a locked document into the older kind of package, with the new one unreadable in it. */
export function lockedWorkbook(): Uint8Array {
  // Zero-filled, so apart from the opening bytes and the two UTF-16 names below there is no
  // content in it.
  const bytes = Buffer.alloc(4096);
  bytes.write("d0cf11e0a1b11ae1", "hex");
  bytes.write("EncryptionInfo", 1024, "utf16le");
  bytes.write("EncryptedPackage", 1152, "utf16le");
  return bytes;
}

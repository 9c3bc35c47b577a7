import { makeFile } from "../make-file";
import type { Turn } from "../turn";

const TEAMS = `region,teams,opens
Nordics,12,2027-03-14
Iberia,9,2027-03-21
Central Europe,14,2027-03-28
Americas,5,2027-04-11
`;

const BARS = [12, 9, 14, 5] as const;
const CHART = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 180" width="640" height="360">
<rect width="320" height="180" fill="#f6f5f2"/>
${BARS.map((teams, index) => `<rect x="${30 + index * 70}" y="${160 - teams * 9}" width="50" height="${teams * 9}" rx="4" fill="#4b5bd6"/>`).join("\n")}
</svg>`;

/** A file that the assistant has made. */
export async function showFile(turn: Turn): Promise<void> {
  const callId = await turn.call("create_file", { path: "teams.csv", tool_caption: "Writing teams.csv" });
  await turn.pause(500);
  await turn.finish({ callId, name: "create_file", output: "Created" });
  makeFile(turn, "file_created", "teams.csv", TEAMS);
  await turn.say("Here are the teams by region, ready for a spreadsheet.");
}

/** A picture that the assistant shows. */
export async function showPicture(turn: Turn): Promise<void> {
  await turn.say("The regions side by side:");
  turn.commit();
  makeFile(turn, "file_display", "regions.svg", CHART);
}

/*
 * Sows finished runs of coding agents, each as a canvas with a report, a run record and an
 * attachment for every pull request. A handwritten list comes first and a generated one of tasks
 * times repositories follows. The position in the joined list decides ids and times, and pull
 * request numbers fall along it. Run and attachments point back to the canvas by canvas_id.
 */
import type { CodingAgentBranchState, PullRequestState } from "@/api/types";
import { DAY_MS, MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { canvasAttachments } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import { codingRuns } from "../records/coding-runs";
import { canvasId, EVERYONE, SOWN_AT, sowCanvas } from "./canvas-seed";

interface BranchSeed {
  readonly repo: string;
  readonly branch: string;
  /** Of the pull request. Without one there is only the branch. */
  readonly state?: PullRequestState;
  /**
   * Milliseconds after the moment of seeding. It sets merged_at, which may lie in the future,
   * while state is stored as given. Left out or zero, no merged_at is written.
   */
  readonly mergesIn?: number;
}

interface RunSeed {
  readonly title: string;
  readonly creator: string;
  readonly branches: readonly BranchSeed[];
}

/** The newest runs, each some hours older than the one before. */
const NEWEST: readonly RunSeed[] = [
  {
    title: "Keep the importer from dropping empty lines",
    creator: "user_ana",
    branches: [{ repo: "importer", branch: "keep-empty-lines", state: "OPEN", mergesIn: MINUTE_MS }],
  },
  {
    title: "One date format everywhere",
    creator: "user_ana",
    branches: [
      { repo: "website", branch: "one-date-format", state: "OPEN" },
      { repo: "handbook", branch: "one-date-format", state: "DRAFT" },
    ],
  },
  {
    title: "Say on the status page what is late",
    creator: "user_ana",
    branches: [{ repo: "status-page", branch: "late-deliveries" }],
  },
  {
    title: "Rotate the build keys",
    creator: "user_ben",
    branches: [{ repo: "infrastructure", branch: "rotate-build-keys", state: "OPEN" }],
  },
];

/**
 * The order counts: the place of a name decides the creator and the state of its older runs.
 */
const REPOSITORIES = ["website", "importer", "status-page", "brand", "handbook", "infrastructure"];
const TASKS = [
  ["Fix the links in", "fix-links"],
  ["Update what is outdated in", "update-packages"],
  ["Test the forms of", "test-forms"],
  ["Make the pages faster in", "faster-pages"],
  ["Remove what nobody uses from", "remove-unused"],
  ["Describe how to run", "describe-start"],
  ["Log less in", "log-less"],
  ["Repair the dark theme of", "dark-theme"],
  ["Check the translations of", "translations"],
  ["Build twice as fast:", "faster-build"],
  ["Close the warnings in", "close-warnings"],
  ["Sort the settings of", "sort-settings"],
] as const;
const STATES: readonly PullRequestState[] = [
  "MERGED",
  "MERGED",
  "OPEN",
  "MERGED",
  "CLOSED",
  "DRAFT",
  "MERGED",
];

/**
 * 12 tasks times 6 repositories give 72 runs. For task 2 and place 3, which is brand, 2 + 3 is
 * divisible by 5, so user_ben is the creator; 2 * 5 + 3 = 13 leaves 6 when divided by 7, which
 * picks the last state, MERGED.
 */
const OLDER: readonly RunSeed[] = TASKS.flatMap(([task, branch], index) =>
  REPOSITORIES.map((repo, place) => ({
    title: `${task} ${repo}`,
    creator: (index + place) % 5 === 0 ? "user_ben" : "user_ana",
    branches: [{ repo, branch, state: STATES[(index * 5 + place) % STATES.length] ?? "MERGED" }],
  })),
);

/**
 * The age of the run at index 72, give or take the 20 minutes added below. The four handwritten
 * runs push the last index to 75, so the oldest run is nearly 64 days old.
 */
const DAYS = 60;

/** What coding agents did for Ana and Ben. The newest pull request is merged a minute later. */
export function seedCodingRuns({ store, clock }: ServiceContext): void {
  const now = clock.now();
  // Shared by all runs and counted down, because the list goes from new to old and older pull
  // requests carry lower numbers.
  let number = 1180;
  store.transaction(() => {
    for (const [index, { title, creator, branches }] of [...NEWEST, ...OLDER].entries()) {
      const id = canvasId(`codingrun${index}x`);
      // The power of 1.5 sets recent runs close together and older ones further apart: index 0 is
      // 20 minutes old, index 1 about 2 hours 40 minutes, index 18 a good seven and a half days.
      const created_at = new Date(
        now - 20 * MINUTE_MS - (index / OLDER.length) ** 1.5 * DAYS * DAY_MS,
      ).toISOString();
      // Lists of what was edited last begin with the canvases that people write.
      const updated_at = new Date(Date.parse(SOWN_AT) - index * MINUTE_MS).toISOString();
      sowCanvas(store, {
        id,
        title,
        creator_id: creator,
        type: "korvel_coding_agent_run",
        grants: [EVERYONE],
        content: reportOf(branches),
        updated_at,
      });
      // sowCanvas writes its own fixed created_at, so the run's time can be set only after it. The
      // chat beside the canvas keeps the fixed time.
      canvases(store).patch(id, { created_at });
      codingRuns(store).put({
        id: `coding_run_${index}`,
        canvas_id: id,
        invoked_by: creator,
        status: "completed",
        created_at,
        branches: branches.map(
          ({ repo, branch }): CodingAgentBranchState => ({
            branch,
            repo_name: `northwind/${repo}`,
            status: "OPEN",
          }),
        ),
      });
      for (const { repo, branch, state, mergesIn } of branches) {
        // Such a branch still stands in the run and in the report, but gets no attachment and uses
        // up no number.
        if (!state) continue;
        // Lowered before use: the first pull request is 1177, the two of the second run are 1174
        // and 1171. The attachment id contains the number, so none may come twice.
        number -= 3;
        canvasAttachments(store).put({
          id: `attachment_pull${number}`,
          canvas_id: id,
          file_id: null,
          name: "",
          author_id: creator,
          version: 1,
          created_at,
          updated_at: created_at,
          ...(mergesIn && { merged_at: new Date(now + mergesIn).toISOString() }),
          thing: {
            type: "external_reference",
            external_reference: {
              display_icon: { icon: "IconPullRequest" },
              origin_label: `${title} #${number}`,
              origin_url: `https://github.example/northwind/${repo}/pull/${number}`,
              display_subtitle: `northwind/${repo}`,
              data: { type: "github_pull_request", branch, state, number },
            },
          },
        });
      }
    }
  });
}

/** What a coding agent writes when it is done. */
function reportOf(branches: readonly BranchSeed[]): string {
  const lines = branches.map(
    ({ repo, branch, state }) =>
      `- \`northwind/${repo}\`, branch \`${branch}\`${state ? "" : ", without a pull request yet"}`,
  );
  return `The change is written, and its tests pass.\n\n${lines.join("\n")}\n`;
}

/** The systems in which action items can become tasks. */
export const TASK_TRACKERS = { linear: "Linear", github: "GitHub", google_tasks: "Google Tasks" } as const;

export type TaskTracker = keyof typeof TASK_TRACKERS;

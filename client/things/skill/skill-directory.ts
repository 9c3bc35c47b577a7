/** The outside directory whose skills the service finds and installs. Each deployment has its own. */
export const SKILL_DIRECTORY = { name: "Skills Directory", url: "https://skills.example" } as const;

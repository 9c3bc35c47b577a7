/** Stands for a secret that the service has and never tells. Sent back, it leaves the secret as it is. */
export const MASKED_VALUE = "••••••••";

// Sends small requests one after the other, in a thread of its own: who sends large ones is busy writing them.
import { parentPort, workerData } from "node:worker_threads";

const { address, token } = workerData;
let slowest = 0;

parentPort.on("message", () => {
  parentPort.postMessage(slowest);
  slowest = 0;
});

for (;;) {
  const started = performance.now();
  // After a long stall the service hangs up on whoever has waited: people ask again.
  while (!(await isAnswered()));
  slowest = Math.max(slowest, performance.now() - started);
  await new Promise((resolve) => setTimeout(resolve, 5));
}

async function isAnswered() {
  try {
    const answer = await fetch(address, { headers: { authorization: `Bearer ${token}` } });
    await answer.arrayBuffer();
    return true;
  } catch {
    return false;
  }
}

/** reply topic of the hub that listens to an old remote for this phone */
let learner: string | undefined;

/** Every phone of the house hears what any hub has learned: only the one that has asked takes it. */
export const isLearner = (topic: string) => topic === learner;

/** What the hub on this topic hears from now on is for this phone. Gives what ends that. */
export function learnFrom(topic: string): () => void {
  learner = topic;
  return () => {
    if (learner === topic) learner = undefined;
  };
}

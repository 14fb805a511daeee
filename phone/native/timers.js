// Timers and frames rest while the app is in the background. What fell due meanwhile runs when it returns, in its order.
exports.createTimers = ({ node, enter, later, now }) => {
  const due = new Map();

  /** Each is a task of its own, and can still be cleared by the one before. */
  function runDue() {
    const [first] = due;
    if (!first || !now.isInFront) return;
    due.delete(first[0]);
    later(runDue);
    enter(first[1]);
  }

  return {
    set(run, ms, repeats = false) {
      const id = node.setTimer(() => (now.isInFront ? enter(run) : due.set(id, run)), Number(ms) || 0, repeats);
      return id;
    },
    clear(id) {
      due.delete(id);
      node.clearTimer(id);
    },
    runDue,
  };
};

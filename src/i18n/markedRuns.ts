interface TextRun {
  text: string;
  isMarked: boolean;
}

const MARK = /<(\w+)>(.*?)<\/\1>/g;

/** Cuts a text at its marks, such as `<policy>Privacy Policy</policy>`. What is no whole mark on one line stays text. */
export function markedRuns(text: string): TextRun[] {
  const runs: TextRun[] = [];
  let end = 0;
  for (const mark of text.matchAll(MARK)) {
    if (mark.index > end) runs.push({ text: text.slice(end, mark.index), isMarked: false });
    runs.push({ text: mark[2]!, isMarked: true });
    end = mark.index + mark[0].length;
  }
  if (end < text.length) runs.push({ text: text.slice(end), isMarked: false });
  return runs;
}

/*
 * Compares a job with what the printer holds and is doing, and lists the obstacles, each marked as
 * blocking or as a mere warning. The result is computed from the machine on each call, so it is
 * out of date as soon as a cartridge or the print changes.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import {
  JobCompatibilitySeverity,
  type JobCompatibilityIssueSchema,
} from '../../src/protocol/velmarin/devlane/shared/v1/job_compatibility_pb';
import type { Job } from '../../src/protocol/velmarin/devlane/shared/v1/job_pb';
import type { Machine } from './machine';

/** The printer's codes carry the part that raised them in their top byte. */
const JOB_CHECK = 0x05e40000;
const ALREADY_PRINTING = JOB_CHECK + 1;
const MATERIAL_MISMATCH = JOB_CHECK + 3;
const INSUFFICIENT_MATERIAL = JOB_CHECK + 4;

type Issue = MessageInitShape<typeof JobCompatibilityIssueSchema>;

/** What stands between a job and its start on this printer now. */
export function startIssues(machine: Machine, job: Job): { isBlocking: boolean; issue: Issue }[] {
  const loaded = machine.cartridges.filter((cartridge) => cartridge !== null);
  const fitting = loaded.filter(({ materialCode }) => materialCode === job.materialCode);
  // Cartridges of the same material count together: 200 and 100 mL make 300, which is short for a
  // job of 350.
  const leftMl = fitting.reduce((sum, cartridge) => sum + cartridge.leftMl, 0);
  const issues: { isBlocking: boolean; errorCode: number; details: string }[] = [];
  if (machine.print) issues.push({ isBlocking: true, errorCode: ALREADY_PRINTING, details: 'A print is running' });
  // Also true when no cartridge is loaded; the text then shows empty brackets. The volume is
  // compared only if the material fits.
  if (fitting.length === 0) {
    const details = `Loaded (${loaded[0]?.materialCode ?? ''}), required (${job.materialCode})`;
    issues.push({ isBlocking: true, errorCode: MATERIAL_MISMATCH, details });
  } else if (leftMl < job.volumeML) {
    issues.push({ isBlocking: false, errorCode: INSUFFICIENT_MATERIAL, details: `${leftMl} mL left` });
  }
  // Severity follows from isBlocking, so the two cannot disagree.
  return issues.map(({ isBlocking, ...issue }) => ({
    isBlocking,
    issue: { ...issue, severity: isBlocking ? JobCompatibilitySeverity.ERROR : JobCompatibilitySeverity.WARNING },
  }));
}

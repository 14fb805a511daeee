import { create } from '@bufbuild/protobuf';
import { JobSchema, type Job } from '../../src/protocol/velmarin/devlane/shared/v1/job_pb';

/** Bucket of every picture and film in a printer's own store. */
export const MEDIA_BUCKET = 'media';
/** What the printer's camera makes of every print. */
export const PHOTO_NAME = 'photo.png';
export const FILM_NAME = 'timelapse.mp4';

/** People who share the printers, named as in their accounts. */
const DANA = { username: 'demo', names: [{ formalityDefaultLengthDefault: 'Dana Moore' }] };
const GUS = { username: 'guest', names: [{ formalityDefaultLengthDefault: 'Gus Estrada' }] };
const JOBS_OF_GUS: readonly string[] = ['bracket', 'owl', 'arch'];

const LIBRARY = [
  { guid: 'gear', name: 'Gearbox housing', material: 'VMEVGR05', volumeMl: 84.2, layers: 1240, hours: 5.4, parts: 2 },
  {
    guid: 'lampshade',
    name: 'Lamp shade, twisted',
    material: 'VMEVGR05',
    volumeMl: 212.5,
    layers: 2980,
    hours: 11.2,
    parts: 1,
  },
  { guid: 'rook', name: 'Chess set', material: 'VMEVGR05', volumeMl: 45, layers: 860, hours: 3.1, parts: 32 },
  { guid: 'bracket', name: 'Bracket left', material: 'VMEVGR05', volumeMl: 12.8, layers: 520, hours: 1.3, parts: 1 },
  {
    guid: 'lattice',
    name: 'Heat exchanger core, tenth try with thicker outer walls',
    material: 'VMEVCL04',
    volumeMl: 66.1,
    layers: 1700,
    hours: 7.9,
    parts: 1,
  },
  { guid: 'arch', name: 'Dental model 14', material: 'VMEVGR05', volumeMl: 31, layers: 640, hours: 1.9, parts: 4 },
  { guid: 'rings', name: 'Interlocking rings', material: 'VMEVGR05', volumeMl: 6.4, layers: 410, hours: 0.8, parts: 2 },
  {
    guid: 'owl',
    name: 'Owl for the garden',
    material: 'VMEVGR05',
    volumeMl: 158.7,
    layers: 2100,
    hours: 9.5,
    parts: 1,
  },
] as const;

export type JobGuid = (typeof LIBRARY)[number]['guid'];

export const JOB_GUIDS: readonly JobGuid[] = LIBRARY.map(({ guid }) => guid);

export const thumbnailName = (jobGuid: string) => `${jobGuid}.png`;

const HOUR_MS = 3_600_000;

export const libraryJobs = (): Job[] =>
  LIBRARY.map(({ guid, name, material, volumeMl, layers, hours, parts }) =>
    create(JobSchema, {
      guid,
      name,
      materialCode: material,
      volumeML: volumeMl,
      layerCount: layers,
      layerThicknessMm: 0.05,
      totalPrintTimeEstimatedMs: hours * HOUR_MS,
      printSettingsName: 'Default',
      user: JOBS_OF_GUS.includes(guid) ? GUS : DANA,
      models: Array.from({ length: parts }, (_, index) => ({
        guid: `${guid}-${index}`,
        displayName: `${name} ${index + 1}`,
      })),
      assets: [
        {
          reference: { bucket: MEDIA_BUCKET, name: thumbnailName(guid) },
          kind: { case: 'kindThumbnail', value: {} },
        },
      ],
    }),
  );

import type { ComponentType } from 'react';

import { IllustrationSamples, SensorSamples } from './printerSamples';
import { PrintCardSamples } from './printSamples';
import {
  BrandSamples,
  GaugeSamples,
  IconSamples,
  InlineMessageSamples,
  MarqueeSamples,
  PrinterSamples,
  ProgressSamples,
  SkeletonSamples,
  TextSamples,
} from './lookSamples';
import { ActionPairSamples, FramedButtonSamples, RoundIconButtonSamples } from './buttonSamples';
import { ControlSamples, FieldSamples, SegTabsSamples, SettingsSamples } from './controlSamples';
import {
  ConfirmationSamples,
  FeedbackSamples,
  GameSamples,
  PopupSamples,
  SelectionTraySamples,
  ToastSamples,
} from './popupSamples';
import { BackdropSamples, PageSamples, PagerInFrame, SectionSamples } from './frameSamples';

/** Everything that the gallery shows. A new component gets a line here. */
export const SAMPLES: readonly { title: string; Samples: ComponentType }[] = [
  { title: 'Text', Samples: TextSamples },
  { title: 'Icons', Samples: IconSamples },
  { title: 'Framed buttons', Samples: FramedButtonSamples },
  { title: 'Action pair', Samples: ActionPairSamples },
  { title: 'Round buttons', Samples: RoundIconButtonSamples },
  { title: 'Segmented tabs', Samples: SegTabsSamples },
  { title: 'Inline messages', Samples: InlineMessageSamples },
  { title: 'Toasts', Samples: ToastSamples },
  { title: 'Confirmations', Samples: ConfirmationSamples },
  { title: 'Popups and trays', Samples: PopupSamples },
  { title: 'Controls', Samples: ControlSamples },
  { title: 'Settings', Samples: SettingsSamples },
  { title: 'Fields and tags', Samples: FieldSamples },
  { title: 'Progress and states', Samples: ProgressSamples },
  { title: 'Page', Samples: PageSamples },
  { title: 'Pager', Samples: PagerInFrame },
  { title: 'Selection tray', Samples: SelectionTraySamples },
  { title: 'Prints in lists', Samples: PrintCardSamples },
  { title: 'Sections and empty lists', Samples: SectionSamples },
  { title: 'Feedback', Samples: FeedbackSamples },
  { title: 'Skeletons', Samples: SkeletonSamples },
  { title: 'Cartridge levels', Samples: GaugeSamples },
  { title: 'Marquee', Samples: MarqueeSamples },
  { title: 'Backdrops', Samples: BackdropSamples },
  { title: 'Brand', Samples: BrandSamples },
  { title: 'Printers', Samples: PrinterSamples },
  { title: 'Game', Samples: GameSamples },
  { title: 'Printer parts', Samples: IllustrationSamples },
  { title: 'Powder sensors', Samples: SensorSamples },
];

import { BottomTabsGraphic } from './drawings/BottomTabsGraphic';
import { BuildViewportGraphic } from './drawings/BuildViewportGraphic';
import { DrawerGraphic } from './drawings/DrawerGraphic';
import { HeaderBarGraphic } from './drawings/HeaderBarGraphic';
import { JobCardGraphic } from './drawings/JobCardGraphic';
import { NeedGuidanceGraphic } from './drawings/NeedGuidanceGraphic';
import { PrinterMonitorGraphic } from './drawings/PrinterMonitorGraphic';
import { PrintsPageGraphic } from './drawings/PrintsPageGraphic';

/** The numbers in a step's text are those of its drawing. */
export const GUIDE_STEPS = [
  { titleKey: 'appGuide.step1Title', bodyKey: 'appGuide.step1Body', Graphic: BottomTabsGraphic },
  { titleKey: 'appGuide.step2Title', bodyKey: 'appGuide.step2Body', Graphic: HeaderBarGraphic },
  { titleKey: 'appGuide.step3Title', bodyKey: 'appGuide.step3Body', Graphic: DrawerGraphic },
  { titleKey: 'appGuide.step4Title', bodyKey: 'appGuide.step4Body', Graphic: BuildViewportGraphic },
  { titleKey: 'appGuide.step5Title', bodyKey: 'appGuide.step5Body', Graphic: JobCardGraphic },
  { titleKey: 'appGuide.step6Title', bodyKey: 'appGuide.step6Body', Graphic: PrinterMonitorGraphic },
  { titleKey: 'appGuide.step7Title', bodyKey: 'appGuide.step7Body', Graphic: PrintsPageGraphic },
  { titleKey: 'appGuide.step8Title', bodyKey: 'appGuide.step8Body', Graphic: NeedGuidanceGraphic },
] as const;

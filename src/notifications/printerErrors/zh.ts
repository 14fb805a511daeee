/*
 * Holds the Chinese texts for printer errors, one entry for each subject, and the phrase that
 * introduces the printer's own words. getPrinterErrorTranslation finds the entry through the error
 * code, puts the quoted cause in place of the bracketed sentence and sets the printer's warning
 * before ifIgnored. Titles are passed on unchanged.
 */
import type { PrinterErrorTexts } from './errorTexts';

/**
 * The square brackets must be the plain ASCII signs, though the rest of the punctuation is
 * full-width: withCause looks for [ and ] only, and others would show up on the screen. No spaces
 * stand around them, because without a cause just the signs are dropped and the sentences have to
 * join directly, as in "技术问题。具体原因…".
 */
export const zh: PrinterErrorTexts = {
  // Uses the full-width colon and no spaces, as Chinese text does. The words inside stay English,
  // so "Close the cover." gives 打印机提示：“Close the cover.” with its Latin full stop. In the message,
  // blank lines set the phrase apart from the Chinese around it, so it has to read as a sentence
  // of its own.
  quote: (words) => `打印机提示：“${words}”`,
  internal: {
    title: '内部错误',
    message: '打印机发生内部错误。请在没有打印任务进行时重启打印机。如果问题仍然存在，请联系 Velmarin 支持团队。',
  },
  machine: {
    title: '请检查打印机',
    message: '打印机报告了技术问题。[具体原因请查看其触摸屏。]如果无法在打印机上解决，请联系 Velmarin 支持团队。',
  },
  electronics: {
    title: '电子部件故障',
    message:
      '打印机的部分电子部件没有正常响应。请在没有打印任务进行时重启打印机。如果问题仍然存在，请联系 Velmarin 支持团队。',
  },
  system: {
    title: '系统问题',
    message: '打印机在打印过程中重启过，或未能发送诊断数据，或无法使用某个部件。[具体情况请查看打印机的触摸屏。]',
  },
  wifi: {
    title: 'Wi-Fi 问题',
    message: '打印机的 Wi-Fi 连接有问题。[请在打印机的触摸屏上检查网络、密码和信号。]',
  },
  camera: {
    title: '摄像头故障',
    message: '打印机的摄像头有问题，可能会缺少照片、实时画面或延时视频。[详情请查看打印机的触摸屏。]',
  },
  levelling: {
    title: '请检查水平',
    message: '打印机没有放平，或无法测量倾斜度。[请按照其触摸屏上的提示操作。]',
  },
  calibration: {
    title: '校准',
    message: '[校准的下一步或结果请查看打印机的触摸屏。]',
  },
  heating: {
    title: '加热器故障',
    message:
      '打印机无法正常加热树脂，或无法测量其温度。[具体原因请查看打印机的触摸屏。]如果问题仍然存在，请联系 Velmarin 支持团队。',
  },
  lightEngine: {
    title: '光机故障',
    message: '光机有问题。[具体原因请查看打印机的触摸屏。]如果问题仍然存在，请联系 Velmarin 支持团队。',
  },
  lightEngineFan: {
    title: '光机风扇故障',
    message: '光机的风扇工作异常。[具体原因请查看打印机的触摸屏。]如果问题仍然存在，请联系 Velmarin 支持团队。',
  },
  lightEngineOrFile: {
    title: '打印机需要处理',
    message: '光机需要检查，或有打印任务无法加载。[具体情况请查看打印机的触摸屏。]',
  },
  coverOpen: {
    title: '盖子未关',
    message: '请关上打印机的盖子，以便继续工作。',
  },
  debris: {
    title: '请检查残留物',
    message: '打印机内可能有固化的树脂残留物。继续打印前，请检查树脂槽和打印平台。[详情请查看打印机的触摸屏。]',
  },
  debrisOnPlatform: {
    title: '打印平台上有残留物',
    message: '打印平台上有残留物。请取下平台，清洁后重新装回。',
  },
  platformNotDetected: {
    title: '未检测到打印平台',
  },
  tankOrCartridge: {
    title: '请检查树脂槽和树脂盒',
    message: '树脂槽或树脂盒未安装、不匹配，或已达到使用限度。[处理方法请查看打印机的触摸屏。]',
    ifIgnored:
      '如果继续，视原因而定，树脂可能用尽，打印可能失败，树脂槽或树脂盒可能受损，树脂槽还可能被永久设为此任务所用的树脂。仍要继续吗？',
  },
  wrongTank: {
    title: '树脂槽不匹配',
    message: '这个树脂槽不适用于此任务的树脂。请换上合适的树脂槽。[型号请查看打印机的触摸屏。]',
  },
  wrongCartridge: {
    title: '树脂盒不兼容',
    message: '有一个树脂盒不兼容。请换上合适的树脂盒。[型号请查看打印机的触摸屏。]',
  },
  resinMismatch: {
    title: '树脂不匹配',
    message: '树脂槽和树脂盒中的树脂颜色或类型不同。[处理方法请查看打印机的触摸屏。]',
    ifIgnored:
      '如果继续，视原因而定，两种树脂可能混合，打印件的颜色和性能可能改变，打印可能失败，树脂槽还可能被永久设为新的树脂。仍要继续吗？',
  },
  resinLevel: {
    title: '请检查树脂余量',
    message: '树脂槽内的树脂过少或过多，或打印机无法正常测量或补充树脂。[处理方法请查看打印机的触摸屏。]',
    ifIgnored: '如果继续，视原因而定，树脂可能用尽或溢出，打印可能失败，打印机可能被弄脏。仍要继续吗？',
  },
  resinPump: {
    title: '请检查树脂泵',
    message: '树脂泵或其容器需要处理。[处理方法请查看打印机的触摸屏。]',
  },
  resinSpill: {
    title: '树脂可能溢出',
    message: '树脂可能从树脂槽溢出或飞溅。请查看打印机，擦拭树脂时请戴手套。',
  },
  mixer: {
    title: '请检查搅拌器',
    message: '打印机无法正常检测到树脂槽中的搅拌器。请检查搅拌器是否已装好并锁紧。',
  },
  printFile: {
    title: '无法加载打印任务',
    message: '打印机无法加载或使用某个打印任务。请在 Layerly 中重新准备，然后再次上传。',
  },
  printInterrupted: {
    message: '打印已中断。[如何继续请查看打印机的触摸屏。]',
  },
  alreadyPrinting: {
    title: '正在打印其他任务',
    message: '打印机正在打印另一个任务。请等它完成后再开始此任务。',
  },
  busy: {
    title: '打印机正忙',
    message: '打印机正在处理其他事情，请稍后再试。',
  },
  wrongMaterial: {
    title: '材料不兼容',
    message: '目前装的材料与此任务不兼容。请装入正确的材料后再开始。',
  },
  tooLittleMaterial: {
    title: '材料不足',
    message: '材料不足，无法完成此任务。请补充材料后再开始。',
  },
  wrongBuildArea: {
    title: '成型区部件不匹配',
    message: '成型区内的部件与此任务不匹配。[所需部件请查看打印机的触摸屏。]',
  },
  incompleteBuildArea: {
    title: '成型区缺少部件',
    message: '成型区缺少部件，无法开始。[缺少的部件请查看打印机的触摸屏。]',
  },
  buildUnitNotEmpty: {
    title: '成型区不是空的',
    message: '成型区内还有东西。请清空后再开始下一个任务。',
  },
  featureOrOperation: {
    title: '操作未完成',
    message: '某项功能未能开启或关闭，或某个操作已中止。[详情请查看打印机的触摸屏。]',
  },
  notNow: {
    title: '暂时无法执行',
    message: '打印机仍在启动，或某个操作已中止，或此任务与这台打印机不兼容。[具体情况请查看打印机的触摸屏。]',
  },
};

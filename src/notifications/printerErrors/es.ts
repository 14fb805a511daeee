/*
 * Supplies the Spanish wording for the same subjects as the other languages, so that a code leads
 * to the matching entry whichever language is chosen. Nothing here depends on a code itself:
 * moving a code to another subject in errorCodes changes the text shown without a change here. The
 * reverse needs care, because a new cause under an existing subject has to be covered by its
 * message. "system", for example, names a restart, unsent diagnostics and an unusable component,
 * as the codes 1 to 5 of area 0xe2 share it. The user is addressed as "tú".
 */
import type { PrinterErrorTexts } from './errorTexts';

/**
 * Two entries are deliberately partial by their type: "platformNotDetected" has no message and
 * "printInterrupted" no title. Three carry an "ifIgnored" question, and they are the subjects to
 * which the codes in the IGNORABLE table belong: areas 0x06, 0x09, and 0x16 or 0x18 depending on
 * the family. Making codes of another subject ignorable therefore calls for such a question in
 * each language. Within brackets, "su pantalla" works only where the sentence before has named the
 * printer; elsewhere, as in "calibration", which is bracketed as a whole, the printer is named
 * inside.
 */
export const es: PrinterErrorTexts = {
  // Only the frame is Spanish; the words between the marks stay as they were passed in. "Cover
  // open" gives: La impresora indica: “Cover open”. The curly marks are part of the text, so a
  // caller must not add its own, and straight quotes within the words remain distinguishable from
  // them.
  quote: (words) => `La impresora indica: “${words}”`,
  internal: {
    title: 'Error interno',
    message:
      'Se ha producido un error interno en la impresora. Reiníciala cuando no haya ninguna impresión en curso. Si no se arregla, ponte en contacto con el soporte de Velmarin.',
  },
  machine: {
    title: 'Revisa la impresora',
    message:
      'La impresora avisa de un problema técnico. [La causa exacta aparece en su pantalla táctil.] Si no puedes resolverlo, ponte en contacto con el soporte de Velmarin.',
  },
  electronics: {
    title: 'Fallo electrónico',
    message:
      'Una parte de la electrónica de la impresora no responde bien. Reinicia la impresora cuando no haya ninguna impresión en curso. Si no se arregla, ponte en contacto con el soporte de Velmarin.',
  },
  system: {
    title: 'Problema del sistema',
    message:
      'La impresora se reinició durante una impresión, no pudo enviar datos de diagnóstico o no pudo usar uno de sus componentes. [Su pantalla táctil indica cuál de estas cosas ha pasado.]',
  },
  wifi: {
    title: 'Problema de wifi',
    message:
      'Algo falla en la conexión wifi de la impresora. [Revisa la red, la contraseña y la señal en su pantalla táctil.]',
  },
  camera: {
    title: 'Fallo de la cámara',
    message:
      'La cámara de la impresora tiene un problema. Pueden faltar fotos, la imagen en vivo o timelapses. [La pantalla táctil de la impresora da más detalles.]',
  },
  levelling: {
    title: 'Revisa la nivelación',
    message:
      'La impresora no está nivelada o no puede medir su inclinación. [Sigue las instrucciones de su pantalla táctil.]',
  },
  calibration: {
    title: 'Calibración',
    message: '[La pantalla táctil de la impresora muestra cómo sigue la calibración o cómo ha terminado.]',
  },
  heating: {
    title: 'Fallo del calefactor',
    message:
      'La impresora no puede calentar bien la resina o medir su temperatura. [La causa exacta aparece en su pantalla táctil.] Si el problema sigue, ponte en contacto con el soporte de Velmarin.',
  },
  lightEngine: {
    title: 'Fallo: unidad de luz',
    message:
      'La unidad de luz tiene un problema. [La causa exacta aparece en la pantalla táctil de la impresora.] Si el problema sigue, ponte en contacto con el soporte de Velmarin.',
  },
  lightEngineFan: {
    title: 'Fallo del ventilador',
    message:
      'El ventilador de la unidad de luz no funciona bien. [La causa exacta aparece en la pantalla táctil de la impresora.] Si el problema sigue, ponte en contacto con el soporte de Velmarin.',
  },
  lightEngineOrFile: {
    title: 'Requiere atención',
    message:
      'O bien hay que revisar la unidad de luz, o bien no se pudo cargar una impresión. [La pantalla táctil de la impresora indica cuál de las dos cosas es.]',
  },
  coverOpen: {
    title: 'Tapa abierta',
    message: 'Cierra la tapa de la impresora para que pueda continuar.',
  },
  debris: {
    title: 'Busca restos',
    message:
      'Puede haber restos de resina curada en la impresora. Mira en el tanque y en la plataforma antes de seguir imprimiendo. [La pantalla táctil de la impresora da más detalles.]',
  },
  debrisOnPlatform: {
    title: 'Restos en plataforma',
    message: 'Hay restos en la plataforma. Sácala, límpiala y vuelve a colocarla.',
  },
  platformNotDetected: {
    title: 'Plataforma no detectada',
  },
  tankOrCartridge: {
    title: 'Tanque o cartucho',
    message:
      'El tanque de resina o un cartucho falta, no encaja o ha llegado a un límite. [La pantalla táctil de la impresora indica qué hacer.]',
    ifIgnored:
      'Si continúas, según la causa, la resina puede agotarse, la impresión puede fallar, el tanque o el cartucho pueden dañarse o el tanque puede quedar asignado para siempre a la resina de esta impresión. ¿Continuar de todos modos?',
  },
  wrongTank: {
    title: 'Tanque equivocado',
    message:
      'Este tanque no es para la resina de la impresión. Coloca uno adecuado. [La pantalla táctil de la impresora indica cuál.]',
  },
  wrongCartridge: {
    title: 'Cartucho incompatible',
    message: 'Un cartucho no es compatible. Coloca uno adecuado. [La pantalla táctil de la impresora indica cuál.]',
  },
  resinMismatch: {
    title: 'Resinas distintas',
    message:
      'La resina del tanque y la del cartucho son de distinto color o tipo. [La pantalla táctil de la impresora indica qué hacer.]',
    ifIgnored:
      'Si continúas, según la causa, las resinas pueden mezclarse, el color y las propiedades de la impresión pueden cambiar, la impresión puede fallar o el tanque puede quedar asignado para siempre a la nueva resina. ¿Continuar de todos modos?',
  },
  resinLevel: {
    title: 'Revisa la resina',
    message:
      'Hay muy poca o demasiada resina en el tanque, o la impresora no puede medirla o rellenarla bien. [Su pantalla táctil indica qué hacer.]',
    ifIgnored:
      'Si continúas, según la causa, la resina puede agotarse o desbordarse, la impresión puede fallar o la impresora puede ensuciarse. ¿Continuar de todos modos?',
  },
  resinPump: {
    title: 'Revisa la bomba',
    message:
      'La bomba de resina o su recipiente requieren atención. [La pantalla táctil de la impresora indica qué hacer.]',
  },
  resinSpill: {
    title: 'Posible derrame',
    message:
      'La resina puede desbordar el tanque o salpicar. Ve a ver la impresora y ponte guantes para limpiar la resina.',
  },
  mixer: {
    title: 'Revisa el mezclador',
    message: 'La impresora no detecta bien el mezclador del tanque. Comprueba que está colocado y bloqueado.',
  },
  printFile: {
    title: 'Impresión no válida',
    message: 'La impresora no puede cargar o usar una impresión. Prepárala de nuevo en Layerly y vuelve a subirla.',
  },
  printInterrupted: {
    message: 'La impresión se ha interrumpido. [La pantalla táctil de la impresora indica cómo seguir.]',
  },
  alreadyPrinting: {
    title: 'Ya está imprimiendo',
    message: 'La impresora ya está con otra impresión. Inicia esta cuando termine la otra.',
  },
  busy: {
    title: 'Impresora ocupada',
    message: 'La impresora está ocupada con otra cosa. Inténtalo de nuevo más tarde.',
  },
  wrongMaterial: {
    title: 'Material incompatible',
    message: 'El material cargado no es compatible con esta impresión. Carga el correcto para iniciarla.',
  },
  tooLittleMaterial: {
    title: 'Falta material',
    message: 'No hay material suficiente para terminar esta impresión. Añade más para iniciarla.',
  },
  wrongBuildArea: {
    title: 'Piezas equivocadas',
    message:
      'En la zona de impresión no están colocadas las piezas que necesita esta impresión. [La pantalla táctil de la impresora indica cuáles son.]',
  },
  incompleteBuildArea: {
    title: 'Falta una pieza',
    message:
      'En la zona de impresión falta una pieza, y sin ella no se puede empezar. [La pantalla táctil de la impresora indica cuál es.]',
  },
  buildUnitNotEmpty: {
    title: 'Zona ocupada',
    message: 'Queda algo en la zona de impresión. Vacíala antes de iniciar la siguiente impresión.',
  },
  featureOrOperation: {
    title: 'Operación sin terminar',
    message:
      'No se pudo activar o desactivar una función, o se canceló una operación. [La pantalla táctil de la impresora da más detalles.]',
  },
  notNow: {
    title: 'Ahora no es posible',
    message:
      'La impresora aún está arrancando, se canceló una operación o la impresión no es compatible con esta impresora. [Su pantalla táctil indica cuál de estas cosas es.]',
  },
};

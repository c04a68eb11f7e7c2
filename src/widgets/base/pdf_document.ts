// Reads and draws PDFs. Loaded with the first one that is opened.
import {
  GlobalWorkerOptions,
  getDocument,
  type PDFDocumentProxy,
  type RenderTask,
  VerbosityLevel,
} from 'pdfjs-dist/legacy/build/pdf.mjs';
import worker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url';
import { assign } from '@/utils/assign';

GlobalWorkerOptions.workerSrc = worker;

/** What documents leave out: tables of Chinese fonts, fonts of signs, and decoders of scanned pages. */
const resources = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/cmaps/*{GB,CNS,B5}*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/Foxit{Dingbats,Symbol}.pfb',
    '/node_modules/pdfjs-dist/wasm/*.wasm',
  ],
  { query: '?url', import: 'default', eager: true },
);

class Resources {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const path = Object.keys(resources).find((name) => name.endsWith(`/${filename}`));
    if (!path) throw new Error(`${filename} is not part of the application`);
    const response = await fetch(resources[path]);
    if (!response.ok) throw new Error(`${filename}: ${response.status}`);
    return new Uint8Array(await response.arrayBuffer());
  }
}

export const openPdf = (url: string) =>
  getDocument({ url, BinaryDataFactory: Resources, verbosity: VerbosityLevel.ERRORS });

/** More than a phone's screen has, and no more than its memory holds for several pages. */
const maxPixels = 8_000_000;

/** Draws a page as sharply as the screen can show it in its place. The result stops that. */
export function drawPage(place: HTMLElement, pdf: PDFDocumentProxy, number: number): () => void {
  let isWanted = true;
  let drawing: RenderTask | undefined;

  async function draw() {
    const page = await pdf.getPage(number);
    if (!isWanted) return;
    const { width, height } = page.getViewport({ scale: 1 });
    place.style.aspectRatio = `${width} / ${height}`;
    const sharp = (place.clientWidth * devicePixelRatio) / width;
    const scale = Math.min(sharp, Math.sqrt(maxPixels / (width * height)));
    const canvas = document.createElement('canvas');
    assign(canvas, { width: width * scale, height: height * scale });
    drawing = page.render({ canvas, viewport: page.getViewport({ scale }) });
    await drawing.promise;
    // Until now the drawing before was there, larger but less sharp.
    place.replaceChildren(canvas);
  }

  draw().catch((error) => {
    if (isWanted) throw error;
  });
  return () => {
    isWanted = false;
    drawing?.cancel();
  };
}

/** The words of a page, for those who can't see them. */
export async function textOf(pdf: PDFDocumentProxy, number: number): Promise<string> {
  const { items } = await (await pdf.getPage(number)).getTextContent();
  return items.map((item) => ('str' in item ? item.str : '')).join(' ');
}

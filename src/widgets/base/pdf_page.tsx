import type { PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { useEffect, useRef, useState } from 'react';
import { drawPage, textOf } from './pdf_document';
import css from './pdf_screen.module.css';

interface Props {
  pdf: PDFDocumentProxy;
  /** From 1. */
  number: number;
}

/** A page that is drawn while it is on the screen or near. */
export function PdfPage({ pdf, number }: Props) {
  const place = useRef<HTMLDivElement>(null);
  const [text, setText] = useState('');
  /** How wide to draw it; 0 while it is far away. */
  const [width, setWidth] = useState(0);

  useEffect(() => watchWidth(place.current!, setWidth), []);
  useEffect(() => {
    if (width > 0) return drawPage(place.current!, pdf, number);
    place.current!.replaceChildren();
  }, [pdf, number, width]);
  const isNear = width > 0;
  useEffect(() => {
    if (isNear) textOf(pdf, number).then(setText, () => {});
  }, [pdf, number, isNear]);

  return (
    <div
      ref={place}
      role="img"
      aria-label={`第${number}页，共${pdf.numPages}页 ${text}`}
      className={css.page}
    />
  );
}

function watchWidth(place: HTMLElement, onWidth: (width: number) => void): () => void {
  let isNear = false;
  const report = () => onWidth(isNear ? place.clientWidth : 0);
  const resizing = new ResizeObserver(report);
  const coming = new IntersectionObserver(
    (changes) => {
      isNear = changes.at(-1)!.isIntersecting;
      report();
    },
    { scrollMargin: '100%' },
  );
  resizing.observe(place);
  coming.observe(place);
  return () => {
    resizing.disconnect();
    coming.disconnect();
  };
}

import { type MouseEvent, useEffect, useState } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { classNames } from '@/theme/class_names';
import css from './html_text.module.css';

interface Props {
  html: string;
  className?: string;
}

/** A text that comes as HTML. Its links open in the application's container for web pages. */
export function HtmlText({ html, className }: Props) {
  const [safe, setSafe] = useState('');

  useEffect(() => {
    let isWanted = true;
    import('@/utils/sanitize_html').then(({ sanitizeHtml }) => {
      if (isWanted) setSafe(sanitizeHtml(html));
    });
    return () => {
      isWanted = false;
    };
  }, [html]);

  return (
    <div
      className={classNames(css.html, className)}
      onClickCapture={followLink}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: it has been sanitised
      dangerouslySetInnerHTML={{ __html: safe }}
    />
  );
}

function followLink(event: MouseEvent) {
  // On a picture, too, a link would take the place of the application.
  const link = (event.target as Element).closest<HTMLAnchorElement | HTMLAreaElement>('a, area');
  if (!link) return;
  event.preventDefault();
  if (link.href) RouterUtil.navigateToURL(link.href, { needToken: false });
}

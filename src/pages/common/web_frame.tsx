import { type RefObject, useEffect, useRef, useState } from 'react';
import { onReconnect } from '@/platform/application';
import { forgetFrame } from '@/platform/back_button';
import { openOutside } from '@/platform/open_outside';
import { classNames } from '@/theme/class_names';
import type { WYXStyle } from '@/theme/wyx_styles';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { isOwn, isWebPage, rightsOf, withoutToken } from './web_address';
import css from './web_frame.module.css';

interface Props {
  address: URL | null;
  title: string;
  frame?: RefObject<HTMLIFrameElement | null>;
  /** Told when the page has loaded, and not of those that its links lead to. */
  onOpened?: () => void;
}

/** Shows a web page inside of a screen. */
export function WebFrame({ address, ...page }: Props) {
  const [isReachable, setReachable] = useState(navigator.onLine);
  useEffect(() => onReconnect(() => setReachable(true)), []);
  if (!address || !isWebPage(address)) {
    return <ProductSearchNoContentPage message="此页面无法在应用内打开" />;
  }
  // The frame would show the browser's own error page.
  if (!isReachable) return <ProductSearchNoContentPage message="网络连接中断，联网后自动打开" />;
  return <Frame address={address} {...page} />;
}

function Frame({ address, title, frame, onOpened }: Props & { address: URL }) {
  const own = useRef<HTMLIFrameElement>(null);
  const place = frame ?? own;
  const [isLoading, setLoading] = useState(true);
  useEffect(() => {
    const element = place.current!;
    return () => {
      // In development a component is taken down and put back at once.
      if (!element.isConnected) forgetFrame();
    };
  }, [place]);
  return (
    <iframe
      ref={place}
      src={address.href}
      title={title}
      className={classNames(css.frame, isLoading && css.loading)}
      onLoad={() => {
        if (isLoading) onOpened?.();
        setLoading(false);
      }}
      {...rightsOf(address)}
    />
  );
}

interface OpenInBrowserProps {
  address: URL | null;
  textStyle: WYXStyle;
}

/**
 * A page elsewhere may refuse to be shown in a frame, which the application can't notice. A document that
 * opens by itself in Chrome needs another tap in Safari.
 */
export const OpenInBrowser = ({ address, textStyle }: OpenInBrowserProps) =>
  address &&
  !isOwn(address) &&
  address.protocol.startsWith('http') && (
    <WYXTextButton
      text="在浏览器中打开"
      textStyle={textStyle}
      onPressed={() => openOutside(withoutToken(address))}
    />
  );

// Makes HTML from outside safe to show among the application's own elements.
import DOMPurify from 'dompurify';

/** Nothing that could look or act like a part of the application. */
const forbidden = ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'];

const purify = DOMPurify();
purify.addHook('uponSanitizeAttribute', (_, attribute) => {
  const { attrName, attrValue } = attribute;
  // Only pictures may come within the text itself.
  if (attrName === 'src' && /^\s*data:(?!image\/)/i.test(attrValue)) attribute.keepAttr = false;
});

export const sanitizeHtml = (html: string): string =>
  purify.sanitize(html, { FORBID_TAGS: forbidden, FORBID_ATTR: ['class', 'id'] });

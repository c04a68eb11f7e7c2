// A page of React alone: two screens of one line each.
import { useState } from 'react';
import { createRoot } from 'react-dom/client';

function Page() {
  const [next, setNext] = useState(false);
  return next ? (
    <h1>第二页</h1>
  ) : (
    <button type="button" onClick={() => setNext(true)}>
      第一页
    </button>
  );
}

createRoot(document.getElementById('root') as HTMLElement).render(<Page />);

// The application's own keyboards. A field names the one it wants and gets it with the focus; the
// phone's keyboard then neither opens nor learns what is typed.
import type { ReactNode } from 'react';
import { interceptBack } from '@/platform/back_button';
import { KeyboardController } from './keyboard_controller';

/** Names the keyboard that a field wants; the parameters are that keyboard's own matter. */
export interface CKTextInputType {
  name: string;
  params?: string;
}

export interface KeyboardConfig {
  builder: (controller: KeyboardController, params: string) => ReactNode;
  /** A CSS length, so that the keyboard follows the screen. */
  getHeight: () => string;
}

/** What an `<input>` needs to be typed into with one of the application's own keyboards. */
export const keyboardProps = ({ name, params }: CKTextInputType) =>
  ({
    'data-keyboard': name,
    'data-keyboard-params': params,
    inputMode: 'none',
    autoComplete: 'off',
    autoCorrect: 'off',
    autoCapitalize: 'none',
    spellCheck: false,
  }) as const;

interface OpenKeyboard {
  config: KeyboardConfig;
  controller: KeyboardController;
  params: string;
}

const keyboards = new Map<string, KeyboardConfig>();
const listeners = new Set<() => void>();
let current: OpenKeyboard | null = null;
let releaseBack = () => {};
let hiding: ReturnType<typeof setInterval> | undefined;
let pressed = false;

function setCurrent(keyboard: OpenKeyboard | null) {
  current = keyboard;
  for (const listener of listeners) listener();
}

export class ShieldKeyboard {
  /** Fields that name this type get this keyboard from now on. */
  static addKeyboard(type: CKTextInputType, config: KeyboardConfig): void {
    keyboards.set(type.name, config);
  }

  /** Starts to follow the focus; asking again changes nothing. */
  static interceptorInput(): void {
    document.addEventListener('focusin', onFocusIn);
    document.addEventListener('focusout', onFocusOut);
    for (const type of ['pointerdown', 'pointerup', 'pointercancel']) {
      document.addEventListener(type, onPointer, true);
    }
  }

  static openKeyboard(field: HTMLInputElement, config: KeyboardConfig): void {
    clearInterval(hiding);
    if (!current) releaseBack = interceptBack(() => ShieldKeyboard.sendPerformAction('done'));
    const params = field.dataset.keyboardParams ?? '';
    setCurrent({ config, controller: new KeyboardController(field), params });
  }

  /** Closes the keyboard and ends the editing of its field. */
  static hideKeyboard(): void {
    clearInterval(hiding);
    if (!current) return;
    const { field } = current.controller;
    releaseBack();
    setCurrent(null);
    field.blur();
  }

  /** "done" ends the editing of the field; the keyboard goes with the focus. */
  static sendPerformAction(action: 'done'): void {
    if (action === 'done') current?.controller.field.blur();
  }

  /** The open keyboard, for the root to draw. */
  static current(): OpenKeyboard | null {
    return current;
  }

  static subscribe(listener: () => void): () => void {
    listeners.add(listener);
    return () => listeners.delete(listener);
  }
}

function onFocusIn({ target }: FocusEvent) {
  if (!(target instanceof HTMLInputElement) || target.readOnly) return;
  const config = keyboards.get(target.dataset.keyboard ?? '');
  if (config) ShieldKeyboard.openKeyboard(target, config);
}

// The next secure field has a moment to take the keyboard over. And while a finger is down the page
// stays where it is, or the button under it would move away before the click.
function onFocusOut({ target }: FocusEvent) {
  // A field that is still active keeps its keyboard: it is the whole page that lost the focus.
  if (!current || document.activeElement === target) return;
  clearInterval(hiding);
  hiding = setInterval(() => pressed || ShieldKeyboard.hideKeyboard(), 16);
}

function onPointer({ type }: Event) {
  pressed = type === 'pointerdown';
}

import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  viewChild,
  type OnInit,
} from '@angular/core';
import { defaultKeymap, history, historyKeymap } from '@codemirror/commands';
import { HighlightStyle, syntaxHighlighting } from '@codemirror/language';
import { Compartment, EditorState, type Extension } from '@codemirror/state';
import { color, oneDarkHighlightStyle, oneDarkTheme } from '@codemirror/theme-one-dark';
import { EditorView, keymap, lineNumbers } from '@codemirror/view';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';

const LANGUAGES: Record<string, () => Promise<Extension>> = {
  // Staff type the closing tags themselves, so one that the editor adds would be stored as well.
  html: () => import('@codemirror/lang-html').then(({ html }) => html({ autoCloseTags: false })),
  json: () => import('@codemirror/lang-json').then(({ json }) => json()),
};

/** Replacements for two of the theme's text colours, which are too dark on its background. */
const LIGHTER: Record<string, string> = { [color.coral]: '#e67e86', [color.stone]: '#949eae' };
const THEME = [
  EditorView.theme({ '.cm-gutters': { color: LIGHTER[color.stone]! } }),
  oneDarkTheme,
  syntaxHighlighting(
    HighlightStyle.define(
      oneDarkHighlightStyle.specs.map((style) => ({ ...style, color: LIGHTER[style.color] ?? style.color })),
    ),
  ),
];

/**
 * Edits HTML, or an object as JSON text. The control keeps its object until the user types, so that opening a
 * record changes nothing.
 */
@Component({
  selector: 'qov-form-code',
  imports: [InputFrameComponent],
  template: `
    <qov-input-frame [config]="config()" [control]="control()" [inputId]="inputId">
      <div #place [class]="'code ' + (config().element_class ?? 'large')"></div>
    </qov-input-frame>
  `,
  styleUrl: './code-editor.component.css',
})
export class BuilderFormCodeComponent extends BuilderInput implements OnInit {
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');

  private readonly editor = new EditorView();
  private readonly languageSlot = new Compartment();
  private language: Extension = [];
  private shown = '';

  private readonly text = computed(() => {
    const value = this.value() ?? '';
    return typeof value === 'string' ? value : JSON.stringify(value, null, 2);
  });

  constructor() {
    super();
    afterNextRender(() => this.place().nativeElement.append(this.editor.dom));
    effect(() => {
      if (this.text() !== this.shown) this.show(this.text());
    });
    inject(DestroyRef).onDestroy(() => this.editor.destroy());
  }

  async ngOnInit(): Promise<void> {
    this.show(this.text());
    const { language = 'html' } = (this.config().options ?? {}) as { language?: string };
    if (!Object.hasOwn(LANGUAGES, language)) return;
    this.language = await LANGUAGES[language]!();
    this.editor.dispatch({ effects: this.languageSlot.reconfigure(this.language) });
  }

  /** Creates a new editor state, so that undo never brings back the text of another record. */
  private show(text: string): void {
    this.shown = text;
    const caret = Math.min(this.editor.state.selection.main.head, text.length);
    this.editor.setState(
      EditorState.create({ doc: text, selection: { anchor: caret }, extensions: this.extensions() }),
    );
  }

  private extensions(): Extension {
    return [
      lineNumbers(),
      history(),
      keymap.of([...defaultKeymap, ...historyKeymap]),
      THEME,
      this.languageSlot.of(this.language),
      EditorView.lineWrapping,
      EditorView.contentAttributes.of({
        // Focusable, so that the keyboard can scroll the text.
        tabindex: '0',
        'aria-label': this.config().label ?? '',
        'aria-describedby': `${this.inputId}-messages`,
      }),
      EditorView.updateListener.of(({ docChanged, state }) => {
        if (docChanged) this.take(state.doc.toString());
      }),
      EditorView.domEventHandlers({ blur: () => this.control().markAsTouched() }),
    ];
  }

  private take(text: string): void {
    this.shown = text;
    const control = this.control();
    control.markAsDirty();
    control.setValue(text);
  }
}

/*
 * Mounts the code editor on a real form control and compares the editor's document with the
 * control's value after typing, after writes by the form and after an undo.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { undo } from '@codemirror/commands';
import { EditorView } from '@codemirror/view';
import { FormControl, FormGroup } from '@angular/forms';
import { BuilderFormCodeComponent } from './code-editor.component';

it('shows a structure as text, writes only what is typed and follows every filling', async () => {
  const held = { a: 1 };
  const control = new FormControl<unknown>(held);
  const fixture = TestBed.createComponent(BuilderFormCodeComponent, {
    bindings: [
      inputBinding('config', signal({ type: 'codeEditor', name: 'field', options: { language: 'json' } })),
      inputBinding('group', signal(new FormGroup({ field: control }))),
    ],
  });
  await fixture.whenStable();
  const editor = EditorView.findFromDOM(fixture.nativeElement)!;
  const text = () => editor.state.doc.toString();
  expect(text()).toBe('{\n  "a": 1\n}');
  // `toBe` compares identity: filling the editor must not write back, or the control would now
  // hold a string.
  expect(control.value).toBe(held);

  editor.dispatch({ changes: { from: 0, insert: 'x' } });
  expect(control.value).toBe('x{\n  "a": 1\n}');

  control.setValue({ b: 2 }, { emitEvent: true });
  await fixture.whenStable();
  // There is nothing to undo, because the filling created a state with an empty history. Otherwise
  // the text of `a` would return.
  undo(editor);
  expect(text()).toBe('{\n  "b": 2\n}');
  control.setValue(null);
  await fixture.whenStable();
  expect(text()).toBe('');
});

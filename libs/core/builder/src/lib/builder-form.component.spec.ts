import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { AbstractModel, Attribute, QOVValidators, type AbstractForm } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';
import { BuilderFormComponent, type FormRequest } from './builder-form.component';
import { BuilderFormModule } from './builder-form.module';
import './builder-jsonlogic';
import { BuilderFormValidatorComponent } from './inputs/validators/validators.components';

class Jar extends AbstractModel {
  static override readonly type = 'Jar';
  static override get isReadOnly() {
    return false;
  }
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'text', label: 'Code', conditionalValue: { slugfy: [{ var: 'code' }] } })
  @Attribute()
  code?: string;
  @ExtraOptions({ type: 'text', label: 'Broken', conditional: { unheard_of: [1] } })
  @Attribute()
  broken?: string;
  @ExtraOptions({ type: 'switch', label: 'Sealed' }) @Attribute() sealed?: boolean;
  @ExtraOptions({ type: 'text', label: 'Opener', conditional: { '==': [{ var: 'sealed' }, false] } })
  @Attribute()
  opener?: string;
  @ExtraOptions({ type: 'text', label: 'Never', display: false }) @Attribute() never?: string;
}

describe('BuilderFormComponent', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ imports: [BuilderFormModule], providers: [provideHttpClient()] });
    vi.spyOn(console, 'error').mockReturnValue();
  });

  function open(values: object, inputs: object = {}) {
    const store = TestBed.inject(BrevaneDataStore);
    const jar = (data: object) => store.createRecord(Jar, { ...data });
    const form: AbstractForm = jar({}).getForm();
    form.generateForm();
    form.populateForm(jar(values));
    const fixture = TestBed.createComponent(BuilderFormComponent);
    const settings = { group: form, displayGroups: form.displayGroups, ...inputs };
    for (const [name, value] of Object.entries(settings)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const page: HTMLElement = fixture.nativeElement;
    const draw = () => {
      TestBed.tick();
      fixture.detectChanges();
    };
    const labels = () => [...page.querySelectorAll('label')].map((label) => label.textContent.trim());
    return { form, jar, page, draw, labels, component: fixture.componentInstance };
  }

  it('rewrites a stored value only once its rule comes to another result, whichever record is shown', () => {
    const { form, jar, draw } = open({ id: '1', code: 'ABC.1' });
    const code = () => (form.value as Jar).code;
    expect(code()).toBe('ABC.1');
    form.controls.opener!.setValue('x');
    draw();
    expect(code()).toBe('ABC.1');
    form.populateForm(jar({ id: '2', code: 'Other One' }));
    draw();
    expect(code()).toBe('Other One');
    form.controls.code!.setValue('Other One!');
    draw();
    expect(code()).toBe('other-one-');
    form.populateForm(jar({ code: 'New One' }));
    draw();
    expect(code()).toBe('new-one');
  });

  it('leads from its locked buttons to the first field that is wrong', async () => {
    const { form, page, draw } = open({ id: '1' });
    const link = () => page.querySelector<HTMLElement>('.btn-link');
    expect(link()).toBeNull();
    document.body.append(page);
    for (const name of ['code', 'broken']) form.controls[name]!.addValidators(Validators.required);
    form.controls.code!.setValue('a');
    form.controls.broken!.setValue('');
    draw();
    link()!.click();
    draw();
    const message = page.querySelector('[role=alert]')!;
    expect(message.textContent).toContain('Broken é obrigatório');
    expect(document.activeElement!.getAttribute('aria-describedby')).toBe(message.parentElement!.id);
  });

  it('takes an untouched switch as off, and shows what a faulty rule speaks of', () => {
    const { form, draw, labels } = open({ id: '1' });
    expect(labels()).toEqual(expect.arrayContaining(['Broken', 'Opener']));
    expect(labels()).not.toContain('Never');
    form.controls.sealed!.setValue(true);
    draw();
    expect(labels()).not.toContain('Opener');
  });

  it.each([
    { held: 1000, times: 0 },
    { held: 3000, times: 1 },
  ])('removes $times times after $held ms of holding', ({ held, times }) => {
    vi.useFakeTimers();
    const { page, component } = open({ id: '1' }, { inceptionForm: true, remove: true });
    const remove = vi.fn();
    component.onRemove.subscribe(remove);
    const button = [...page.querySelectorAll('button')].find((one) => one.textContent.includes('Remove'))!;
    button.dispatchEvent(new MouseEvent('pointerdown'));
    vi.advanceTimersByTime(held);
    button.dispatchEvent(new MouseEvent('pointerup'));
    vi.advanceTimersByTime(2000);
    expect(remove).toHaveBeenCalledTimes(times);
    vi.useRealTimers();
  });

  it('only shows what the server alone writes, in a window too', () => {
    vi.spyOn(Jar, 'isReadOnly', 'get').mockReturnValue(true);
    const save = vi.fn();
    for (const inceptionForm of [false, true]) {
      const { page, component } = open({ id: '1' }, { inceptionForm, remove: true, save_continue: true });
      component.onSubmit.subscribe(save);
      expect(page.querySelectorAll('.form-buttons button')).toHaveLength(0);
      document.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyS', ctrlKey: true }));
    }
    expect(save).not.toHaveBeenCalled();
    vi.restoreAllMocks();
  });

  it('saves by Ctrl+S, but not while a save is running, whether that has been drawn or not', () => {
    const heard = [false, true].map((loading) => {
      const { component, form } = open({ id: '1' }, { loading });
      const save = vi.fn((_request: FormRequest) => (form.formSubmiting = true));
      component.onSubmit.subscribe(save);
      for (let press = 0; press < 2; press++)
        document.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyS', ctrlKey: true }));
      return save.mock.calls.map(([{ redirect }]) => redirect);
    });
    expect(heard).toEqual([[false], []]);
  });
});

it.each([
  [Validators.required, '', ['Nome é obrigatório']],
  [Validators.minLength(3), 'ab', ['No mínimo 3!']],
  [QOVValidators.cellphone(), '(11) 9', ['No mínimo 14!']],
  [QOVValidators.date(), '31/02/2026', ['Data inválida!']],
  [QOVValidators.cpf(), '1', ['Nome inválido']],
  [() => ({ mask: {}, pattern: {} }), '1', ['Nome inválido']],
])('a field that was left says what is wrong with it: %#', (validator, value, lines) => {
  const control = new FormControl(value, validator);
  const group = new FormGroup({ name: control });
  const fixture = TestBed.createComponent(BuilderFormValidatorComponent);
  const validator_messages = { error_min_length: 'No mínimo {MIN}!', error_required: '' };
  fixture.componentRef.setInput('config', { type: 'text', label: 'Nome', validator_messages });
  fixture.componentRef.setInput('input', control);
  const shown = () => {
    TestBed.tick();
    fixture.detectChanges();
    return [...fixture.nativeElement.querySelectorAll('.alert > div')].map((line) => line.textContent);
  };
  expect(shown()).toEqual([]);
  group.markAllAsTouched();
  expect(shown()).toEqual(lines);
});

/*
 * Drives the CPF and CNPJ field through a real form control and the input element that ion-input
 * renders. Each test gets a fresh fixture from open, changes the value by typing or through the
 * control, and checks the control, the text shown or the types announced. The last two add a
 * mocked async validator to see how often it is asked and whether its result is announced.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { UiTaxvatInputComponent } from './taxvat-input.component';

async function open(inputs: { hideCpf?: boolean } = {}) {
  const control = new FormControl('', Validators.required);
  const fixture = TestBed.createComponent(UiTaxvatInputComponent);
  const types: string[] = [];
  // Subscribed before the first change detection, because ngOnInit already emits a type.
  fixture.componentInstance.typeChange.subscribe((type) => types.push(type));
  const settings = { group: new FormGroup({ username: control }), controlName: 'username', ...inputs };
  for (const [name, value] of Object.entries(settings)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const host: HTMLElement = fixture.nativeElement;
  const input = await vi.waitUntil(() => host.querySelector('input'));
  return { control, fixture, host, input, types };
}

/** Puts in one character after the other, as a customer does. */
function type(input: HTMLInputElement, text: string): void {
  for (const character of text) {
    // Appends to the text as the mask last left it, punctuation included.
    input.value += character;
    input.dispatchEvent(new Event('input', { bubbles: true }));
  }
}

it("lays out a person's number while it is typed, and asks for a company's with one digit more", async () => {
  const { control, input, types } = await open();
  type(input, '52998224725');
  expect(control.value).toBe('529.982.247-25');
  expect(input.value).toBe('529.982.247-25');
  expect(control.valid).toBe(true);

  // The twelfth digit makes the text 15 characters long, one over CPF_LENGTH, so the CNPJ rule
  // takes over. Without it, 11 digits remain and are laid out as a CPF again.
  type(input, '1');
  expect(control.value).toBe('52.998.224/7251');
  expect(control.errors).toEqual({ invalidCNPJ: true });

  input.value = input.value.slice(0, -1);
  input.dispatchEvent(new Event('input', { bubbles: true }));
  expect(control.value).toBe('529.982.247-25');
  expect(control.valid).toBe(true);
  expect(types).toEqual(['cpf', 'cnpj', 'cpf']);
});

it("takes nothing but a person's number when told so", async () => {
  const { control, input, types } = await open({ hideCpf: true });
  type(input, '11222333000181');
  expect(control.value).toBe('112.223.330-00');
  expect(control.errors).toEqual({ invalidCPF: true });
  expect(types).toEqual(['cpf']);
});

it('says what is wrong once the customer has been there', async () => {
  const { control, fixture, host, input } = await open();
  expect(host.textContent).not.toContain('CPF');
  type(input, '5');
  await fixture.whenStable();
  expect(host.textContent).not.toContain('CPF inválido');
  // Touching emits a control event, which recomputes the messages although the value stays the
  // same.
  control.markAsTouched();
  await fixture.whenStable();
  expect(host.textContent).toContain('CPF inválido');
  control.setValue('');
  await fixture.whenStable();
  expect(host.textContent).toContain('Preencher o CPF ou CNPJ');
});

it('lays out a number that the app puts in', async () => {
  const { control, input } = await open();
  control.setValue('52998224725');
  expect(control.value).toBe('529.982.247-25');
  await vi.waitFor(() => expect(input.value).toBe('529.982.247-25'));
});

it('keeps a check that asks the server, and lets it ask once for a whole number', async () => {
  const { control, input } = await open();
  const ask = vi.fn().mockResolvedValue({ uniqueEmailUsername: true });
  control.setAsyncValidators(ask);
  type(input, '5');
  // The first character still meets the bare required check, passes it and reaches ask before
  // useRule swaps in the CPF rule. From here on, incomplete numbers fail that rule, and Angular
  // runs async validators only when the sync ones pass.
  ask.mockClear();
  type(input, '2998224725');
  await vi.waitFor(() => expect(control.errors).toEqual({ uniqueEmailUsername: true }));
  expect(ask).toHaveBeenCalledOnce();
});

it('tells what the server says of a number that the phone fills in at once', async () => {
  const { control } = await open();
  const tell = vi.fn();
  control.statusChanges.subscribe(tell);
  control.setAsyncValidators(vi.fn().mockResolvedValue({ uniqueEmailUsername: true }));
  // The whole number arrives while the first validator is still in place, so useRule swaps the
  // rule and starts the async check anew. The result of that second run has to reach
  // statusChanges.
  control.setValue('529.982.247-25');
  await vi.waitFor(() => expect(tell).toHaveBeenLastCalledWith('INVALID'));
});

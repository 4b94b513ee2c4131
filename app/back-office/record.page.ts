/*
 * Opens one record in a generated form, then saves or deletes it. The inputs `type` and `id` drive
 * the `form` resource, which reads or creates the record and turns it into a filled form. Saving
 * and deleting both run inside `try`, which reports their failures in one place. Afterwards the
 * page goes back, stays, or, if it was left in the meantime, only adds to `LateSaves`, which the
 * list of records watches.
 */
import { Location } from '@angular/common';
import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink, type ActivatedRouteSnapshot } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import {
  BuilderFormModule,
  FormSaver,
  FormSheetComponent,
  type BuilderFormComponent,
  type FormRequest,
} from '@qov/core/builder';
import { whyFailed, type AbstractForm, type AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom, map, of, type Observable } from 'rxjs';
import { Dialogs, Failures, innerPath, LoadedComponent, presence, wayBack } from '@qov/themes/corvana/kit';
import { LateSaves } from './late-saves.service';
import { recordClass, workingActions } from './record-classes';
import { columnsOf, entryOf, factsOf, hasInputs, kindsOf } from './record-columns';

/** Edits a record of any type in the form that its class describes. */
@Component({
  selector: 'qov-record-page',
  imports: [
    BuilderFormModule,
    FormSheetComponent,
    IonContent,
    IonHeader,
    IonToolbar,
    LoadedComponent,
    RouterLink,
  ],
  templateUrl: './record.page.html',
  styleUrls: ['./record-head.css', './record.page.css'],
})
export class RecordPage {
  readonly type = input.required<string>();
  /**
   * The id of a stored record, or the word `new`, for which no record is looked up.
   */
  readonly id = input.required<string>();
  /** `?inline` in the URL: the page shows the form in its window mode, where the delete button must be held down. */
  readonly inline = input(false, { transform: booleanAttribute });

  private readonly store = inject(BrevaneDataStore);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly saver = inject(FormSaver);
  private readonly lateSaves = inject(LateSaves);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly isHere = presence();
  /**
   * `pageBefore` is evaluated once, with the route as it was at creation, so the address that
   * `save` writes later has no effect on it.
   */
  private readonly leave = wayBack(pageBefore(inject(ActivatedRoute).snapshot));

  protected readonly isForbidden = computed(() => whyFailed(this.form.error()).isForbidden);
  /**
   * A template reaches only the members of its class, hence these fields for imported functions.
   */
  protected readonly hasInputs = hasInputs;
  protected readonly factsOf = factsOf;
  protected readonly kinds = computed(() =>
    this.id() === 'new' ? kindsOf(recordClass(this.store, this.type())) : [],
  );

  /**
   * A change of `type` or `id` starts a new read and drops the running one. The form is built
   * inside the stream, so an error thrown while building it also ends up in `form.error()`.
   */
  protected readonly form = rxResource({
    params: () => ({ type: this.type(), id: this.id() }),
    stream: ({ params: { type, id } }) => this.read(type, id).pipe(map(filledForm)),
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }

  /**
   * Replaces the history entry, so that going back skips the address that was open before.
   */
  protected async open(id: string): Promise<void> {
    await this.router.navigate(['/test/records', this.type(), id], { replaceUrl: true });
  }

  protected save({ redirect }: FormRequest, builder: BuilderFormComponent): Promise<void> {
    return this.try(async () => {
      const record = await this.saver.save(builder);
      if (!record) return;
      // This case comes first: after the user has moved on, `leave` would pull them away from
      // their new page.
      if (!this.isHere()) this.lateSaves.add();
      else if (redirect) await this.leave();
      else if (this.id() === 'new') {
        // Saving a new record without leaving turns `/new` into, say, `/17`, so a reload opens the
        // saved record. `Location` changes the address without a navigation, which keeps the form
        // in place, and the history state is passed along because it would otherwise become null.
        const address = `/test/records/${this.type()}/${record.id}`;
        this.location.replaceState(address, '', this.location.getState());
      }
    });
  }

  /**
   * A record without an id isn't on the server yet. That test also covers a missing `entity`,
   * which makes the `entity!` after it hold.
   */
  protected canDelete({ entity }: AbstractForm): boolean {
    return Boolean(entity?.id) && workingActions(entity!.ownClass).delete;
  }

  /**
   * Needs a loaded form with an entity. The title is made by `entryOf`, as in the list, so the
   * question names the record in the same way.
   */
  protected async askToRemove(): Promise<void> {
    const entity = this.form.value()!.entity!;
    const { title } = entryOf(entity, columnsOf(entity));
    if (await this.dialogs.ask('Excluir registro?', title, { yes: 'Excluir', no: 'Cancelar' }))
      await this.remove();
  }

  /**
   * Deletes without asking. If the server refuses, `firstValueFrom` rejects and `leave` is never
   * reached, so the form stays open.
   */
  protected remove(): Promise<void> {
    return this.try(async () => {
      const { ownClass, id } = this.form.value()!.entity!;
      await firstValueFrom(this.store.deleteRecord(ownClass, id));
      await this.leave();
    });
  }

  private read(type: string, id: string): Observable<AbstractModel> {
    const model = recordClass(this.store, type);
    return id === 'new'
      ? of(this.store.createRecord(model))
      : this.store.findRecord(model, id, { include: model.include });
  }

  /**
   * The `await` inside is what brings a rejection to the `catch`. Callers get a resolved promise
   * after a reported failure too, so they can't read success from it.
   */
  private async try(work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (failure) {
      await this.failures.tell(failure);
    }
  }
}

/** The page that opened the form, from the parameter `return_url`, or else the list of records. */
const pageBefore = ({ params, queryParams }: ActivatedRouteSnapshot) =>
  innerPath(queryParams.return_url) ?? `/test/records/${params.type}`;

/**
 * The order counts: the form is generated first and then filled from the record.
 */
function filledForm(record: AbstractModel): AbstractForm {
  const form = record.getForm();
  form.generateForm();
  form.populateForm(record);
  return form;
}

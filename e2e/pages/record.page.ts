import { Location } from '@angular/common';
import { booleanAttribute, Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BuilderFormModule, type FormRequest } from '@qov/core/builder';
import type { AbstractForm, AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom, map, of, type Observable } from 'rxjs';
import { Failures, innerPath, LoadedComponent } from '../../libs/themes/corvana/src/lib/kit';
import { recordClass } from './record-classes';

/** Edits a record of any type in the form that its class describes. */
@Component({
  selector: 'qov-record-page',
  imports: [BuilderFormModule, IonContent, IonHeader, IonToolbar, LoadedComponent, RouterLink],
  template: `
    <ion-header>
      <ion-toolbar>
        <h1>{{ type() }}</h1>
        <p>
          <label>Registro <input size="8" [value]="id()" (change)="open(key.value)" #key /></label>
          <a routerLink="." [queryParams]="{ inline: !inline() }">{{ inline() ? 'Editar' : 'Remover' }}</a>
        </p>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <qov-loaded [of]="form">
        <ng-template #bones><p>…</p></ng-template>
        <ng-template #content>
          @let group = form.value()!;
          <qov-form-builder
            [group]="group"
            [displayGroups]="group.displayGroups"
            [loading]="group.formSubmiting"
            [title]="type()"
            [breadcrumb_urls]="['/test/records/' + type()]"
            [before_title]="group.entity?.id ?? 'Novo'"
            [inceptionForm]="inline()"
            [remove]="true"
            [save_continue]="true"
            (onSubmit)="save($event)"
            (onRemove)="remove()"
          />
        </ng-template>
      </qov-loaded>
    </ion-content>
  `,
  styles: `
    h1,
    p {
      margin: var(--qov-space-2) var(--qov-space-4);
    }
    p {
      display: flex;
      justify-content: space-between;
    }
    qov-form-builder {
      padding: var(--qov-space-4);
    }
  `,
})
export class RecordPage {
  readonly type = input.required<string>();
  readonly id = input.required<string>();
  /** Shows the form as windows do, where records can be removed. */
  readonly inline = input(false, { transform: booleanAttribute });
  readonly return_url = input<string>();

  private readonly store = inject(BrevaneDataStore);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly failures = inject(Failures);

  protected readonly form = rxResource({
    params: () => ({ type: this.type(), id: this.id() }),
    stream: ({ params: { type, id } }) => this.read(type, id).pipe(map(filledForm)),
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }

  /** Fills the form that is open with another record. */
  protected open(id: string): Promise<void> {
    return this.try(async () => {
      this.form.value()!.populateForm(await firstValueFrom(this.read(this.type(), id)));
    });
  }

  protected save({ redirect }: FormRequest): Promise<void> {
    return this.try(async () => {
      const { id } = await firstValueFrom(this.form.value()!.save());
      if (redirect) await this.leave();
      else if (this.id() === 'new') this.location.replaceState(`/test/records/${this.type()}/${id}`);
    });
  }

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

  private leave(): Promise<boolean> {
    return this.router.navigateByUrl(innerPath(this.return_url()) ?? `/test/records/${this.type()}`);
  }

  private async try(work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (failure) {
      await this.failures.tell(failure);
    }
  }
}

function filledForm(record: AbstractModel): AbstractForm {
  const form = record.getForm();
  form.generateForm();
  form.populateForm(record);
  return form;
}

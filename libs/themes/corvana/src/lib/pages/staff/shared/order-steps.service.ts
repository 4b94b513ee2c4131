import { inject, Injectable } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderStepModel, type OrderStepSlug } from '@qov/plugins/store';
import { map, type Observable } from 'rxjs';

/** Requests the steps that orders go through. */
@Injectable({ providedIn: 'root' })
export class OrderSteps {
  private readonly store = inject(BrevaneDataStore);

  /** Fails when the server has no such step: a list filtered by no step would show every order. */
  find(slug: OrderStepSlug): Observable<OrderStepModel> {
    return this.store.findAll(OrderStepModel, { fields: 'id,slug', filter: { slug } }).pipe(
      map((answer) => {
        const [step] = answer.getModels();
        if (!step) throw new ErrorResponse(404);
        return step;
      }),
    );
  }
}

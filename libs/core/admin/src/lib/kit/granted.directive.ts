import { computed, Directive, effect, inject, input, TemplateRef, ViewContainerRef } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AccessList, RoleProvider, TokenStorage } from '@qov/core/services';
import { merge } from 'rxjs';

/** Shows its element while the signed-in user has a right: `*qovGranted="['admin', 'add_logentry']"`. */
@Directive({ selector: '[qovGranted]' })
export class GrantedDirective {
  readonly qovGranted = input.required<readonly [permission: string, resource: string]>();

  private readonly access = inject(AccessList);
  // Inject before the token is subscribed to below: at a change of user `RoleProvider` must drop the last
  // user's rights first.
  private readonly roles = inject(RoleProvider);
  private readonly changes = toSignal(
    merge(inject(TokenStorage).changes, this.roles.parsedPermissionsEmitter),
    { equal: () => false },
  );
  private readonly isGranted = computed(() => {
    this.changes();
    return this.access.can(this.roles.roleName, ...this.qovGranted());
  });

  constructor() {
    const template = inject(TemplateRef);
    const place = inject(ViewContainerRef);
    effect(() => {
      place.clear();
      if (this.isGranted()) place.createEmbeddedView(template);
    });
  }
}

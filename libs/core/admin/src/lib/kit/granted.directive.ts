import { computed, Directive, effect, inject, input, TemplateRef, ViewContainerRef } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AccessList, RoleProvider, TokenStorage } from '@qov/core/services';
import { merge } from 'rxjs';

/** Shows its element while the signed-in user has a right: `*qovGranted="['admin', 'add_logentry']"`. */
@Directive({ selector: '[qovGranted]' })
export class GrantedDirective {
  readonly qovGranted = input.required<readonly [permission: string, resource: string]>();

  private readonly access = inject(AccessList);
  // Made before this listens to the token, it has forgotten a former user's rights by then.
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

import type { ModelClass } from './abstract.model';
import { AddressModel } from './Address.model';
import { CeleryWorkerModel } from './CeleryWorker.model';
import { ContentTypeModel } from './ContentType.model';
import { CoreConfigModel } from './CoreConfig.model';
import { CoreConfigGroupModel } from './CoreConfigGroup.model';
import { CoreConfigInputModel } from './CoreConfigInput.model';
import { EmailModel } from './Email.model';
import { PeriodicTaskModel } from './PeriodicTask.model';
import { TaskResultModel } from './TaskResult.model';

/** The records of every app, by the type names that the server writes. */
export const CORE_MODELS: Record<string, ModelClass> = {
  Address: AddressModel,
  ContentType: ContentTypeModel,
};

/** The server's settings, e-mail templates and background tasks, which only the back office opens. */
export const ADMIN_MODELS: Record<string, ModelClass> = {
  TaskResult: TaskResultModel,
  PeriodicTaskViewSet: PeriodicTaskModel,
  CeleryWorkerViewSet: CeleryWorkerModel,
  Email: EmailModel,
  CoreConfig: CoreConfigModel,
  CoreConfigGroup: CoreConfigGroupModel,
  CoreConfigInput: CoreConfigInputModel,
};

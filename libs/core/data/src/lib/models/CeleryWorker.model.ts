import { inputs } from '@qov/core/decorator';
import { escapeHtml } from '../escape-html';
import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import { listOf } from './smart-table-options';

const worker = inputs();

/** A worker of the server's task queue. */
export class CeleryWorkerModel extends AbstractModel {
  static override readonly type: string = 'CeleryWorker';
  static override readonly endpoint: string = 'celery_worker';
  static override readonly smartTableOptions = listOf({
    name: 'Nome',
    tasks: { title: 'Tarefas', type: 'html', valuePrepareFunction: taskLines },
  });

  @worker.text('Nome', { wrapper_class: 'col-4', disabled: true }) @Attribute() name!: string;

  /** The names of the tasks that the worker serves. */
  @Attribute() tasks?: string[];
}

function taskLines(tasks: unknown): string {
  return Array.isArray(tasks) ? tasks.map((task) => `${escapeHtml(task)}<br>`).join('') : '';
}

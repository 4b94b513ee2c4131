import { inputs } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute } from '../fields/declarations';
import { pathSegment } from '../path-segment';
import { AbstractModel } from './abstract.model';
import { listOf } from './smart-table-options';

const shown = inputs({ wrapper_class: 'col-4', disabled: true });

const ACTIONS = ['rerun', 'kill'];

/** The outcome of one run of a task in the server's background. */
export class TaskResultModel extends AbstractModel {
  static override readonly type: string = 'TaskResult';
  static override readonly endpoint: string = 'task_result';
  static override readonly smartTableOptions = listOf(
    {
      id: 'ID',
      task_name: 'Nome',
      status: 'Status',
      result: 'Resultado',
      date_done: 'Completa Em',
      date_created: 'Criada Em',
      duracao: { title: 'Duracao', type: 'html', valuePrepareFunction: (_cell, row) => duration(row) },
    },
    {
      actions: {
        add: false,
        edit: true,
        delete: false,
        custom: [
          { name: 'rerun', icon: 'nb-loop' },
          { name: 'kill', icon: 'nb-close-circled' },
        ],
      },
      edit: { icon: 'nb-lightbulb', saveIcon: 'nb-checkmark', cancelIcon: 'nb-close' },
    },
  );

  @shown.text('id') @Attribute() override id!: string;
  @shown.text('task_id') @Attribute() task_id?: string;
  @shown.text('status') @Attribute() status?: string;
  @shown.text('content_type') @Attribute() content_type?: string;
  @shown.text('content_encoding') @Attribute() content_encoding?: string;
  @shown.lines('resultado', { wrapper_class: 'col-6' }) @Attribute() result?: string;
  @shown.lines('ARGS', { wrapper_class: 'col-6' }) @Attribute() task_args?: string;
  @shown.lines('KWARGS', { wrapper_class: 'col-6' }) @Attribute() task_kwargs?: string;
  @shown.text('Nome da Tarefa', { wrapper_class: 'col-6' }) @Attribute() task_name?: string;
  @shown.text('Worker', { wrapper_class: 'col-6' }) @Attribute() worker?: string;
  @shown.text('Data de Criação', { wrapper_class: 'col-6' }) @Attribute(date) date_created?: Date;
  @shown.text('Completo') @Attribute(date) date_done?: Date;

  @shown.lines('Traceback', { wrapper_class: 'col-12', options: { rows: 25 } })
  @Attribute()
  traceback?: string;

  // This app doesn't use the members below.

  /** Runs a task again or stops it, for lists that show the `custom` actions as buttons. */
  onCustomButtonClick({ action, data }: { action: string; data?: { id?: string | null } }): void {
    if (!data?.id || !ACTIONS.includes(action)) return;
    this.service.httget(`/api/task_result/${pathSegment(data.id)}/${action}/`).subscribe({
      error: (failure) => console.error(failure),
    });
  }
}

/** How long a task ran; nothing while it runs. */
function duration(row: unknown): string {
  const { date_created, date_done } = row as TaskResultModel;
  if (!date_created || !date_done) return '';
  const milliseconds = date_done.getTime() - date_created.getTime();
  if (milliseconds < 1000) return `${milliseconds} ms`;
  const seconds = milliseconds / 1000;
  return seconds > 60 ? `${(seconds / 60).toFixed(2)} min` : `${seconds.toFixed(2)} s`;
}

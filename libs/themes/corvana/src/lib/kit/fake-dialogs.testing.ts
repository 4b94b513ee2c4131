import type { Type } from '@angular/core';
import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { Dialogs } from './dialogs.service';

/** Dialogs for tests: records every text and answers at once, with yes unless set otherwise. */
export class FakeDialogs implements Pick<Dialogs, keyof Dialogs> {
  readonly isClosingAll = false;
  readonly isAboutToAsk = false;
  /** The texts of all messages and questions, as "header: message". */
  readonly said: string[] = [];
  /** The results that overlays were closed with. */
  readonly closedWith: unknown[] = [];
  /** The answers to the next questions and overlays, one each; all later ones get `answer`. */
  answers: unknown[] = [];
  answer: unknown = true;

  private next<T>(): T {
    return (this.answers.length ? this.answers.shift() : this.answer) as T;
  }

  async tell(header: string, message: string): Promise<boolean> {
    this.said.push(`${header}: ${message}`);
    return true;
  }

  async ask(header: string, message: string): Promise<boolean> {
    this.said.push(`${header}: ${message}`);
    return this.next();
  }

  async askWhich<Answer>(header: string, message: string): Promise<Answer | undefined> {
    this.said.push(`${header}: ${message}`);
    return this.next();
  }

  async inTurn(question: () => Promise<unknown>): Promise<void> {
    await question();
  }

  async choose<T>(header: string): Promise<T | undefined> {
    this.said.push(header);
    return this.next();
  }

  async decide<T>(header: string, message?: string): Promise<T | undefined> {
    this.said.push(message ? `${header}: ${message}` : header);
    return this.next();
  }

  async askFor(header: string): Promise<string | undefined> {
    this.said.push(header);
    return this.next();
  }

  async during<T>(message: string, work: () => Promise<T> | Observable<T>): Promise<T> {
    this.said.push(message);
    const outcome = work();
    return isObservable(outcome) ? firstValueFrom(outcome) : outcome;
  }

  async open<Result>(_component: Type<unknown>, { name }: { name: string }): Promise<Result | undefined> {
    this.said.push(name);
    return this.next();
  }

  openSmall = this.open;

  async withdraw(): Promise<boolean> {
    return false;
  }

  async close(result?: unknown): Promise<void> {
    this.closedWith.push(result);
  }

  async closeAll(): Promise<void> {
    await this.close();
  }

  /** The provider for a test. */
  readonly provider = { provide: Dialogs, useValue: this };
}

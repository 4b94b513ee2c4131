import { Injectable } from '@angular/core';
import { exhaustMap, shareReplay, timer } from 'rxjs';
import { apiHost } from '../api-host';

/** A file of only 256 KB: staff measure all day, on their mobile data. */
const TEST_FILE = '/api/speed-test/';

const MEGABIT = 1024 * 1024;

const FIVE_MINUTES = 5 * 60 * 1000;

/** Measures how fast the phone's connection is. */
@Injectable({ providedIn: 'root' })
export class DownloadSpeed {
  private readonly address = apiHost() + TEST_FILE;

  /** The latest result, measured anew every five minutes: once for all pages, since those below stay alive. */
  readonly results = timer(0, FIVE_MINUTES).pipe(
    exhaustMap(() => this.measure()),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  /** Megabits per second; 0 when nothing can be fetched. */
  async measure(): Promise<number> {
    try {
      const answer = await fetch(this.address, { cache: 'no-store' });
      if (!answer.ok) return 0;
      // Measure from the first byte on: the server's response time is no part of the download speed.
      const start = performance.now();
      const { byteLength } = await answer.arrayBuffer();
      const seconds = (performance.now() - start) / 1000;
      return (byteLength * 8) / MEGABIT / seconds;
    } catch {
      return 0;
    }
  }
}

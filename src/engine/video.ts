import { Visual } from './ui/visual';

/** A film over the area of its node. The painter plays what stands here. */
export class VideoView extends Visual {
  private source = '';
  private running = false;
  /** Grows each time the film begins anew. */
  private begun = 0;

  /** Web address. */
  get address(): string {
    return this.source;
  }
  set address(address: string) {
    this.source = address;
    this.running = false;
    this.looksDifferent();
  }

  get playing(): boolean {
    return this.running;
  }

  get starts(): number {
    return this.begun;
  }

  /** From the beginning. */
  play(): void {
    this.begun++;
    this.resume();
  }

  pause(): void {
    this.running = false;
    this.looksDifferent();
  }

  resume(): void {
    this.running = true;
    this.looksDifferent();
  }
}

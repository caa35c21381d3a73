import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

export interface Account {
  readonly id: number;
  readonly name: string;
  readonly salt: string;
  readonly secret: string;
  token: string;
}

const FIRST_ID = 10_001;

/** People, each with one login token at a time. Whoever comes first with a name owns it. */
export class Accounts {
  /** `cost`: how much work it is to try a password. */
  constructor(
    readonly list: Account[] = [],
    readonly cost = 4096,
  ) {}

  /** Nothing when the name belongs to somebody with another password. */
  signIn(name: string, password: string): Account | undefined {
    const account = this.list.find(other => other.name === name) ?? this.#create(name, password);
    if (!timingSafeEqual(Buffer.from(account.secret, 'hex'), this.#digest(password, account.salt)))
      return undefined;
    account.token = randomBytes(16).toString('hex');
    return account;
  }

  find(id: number): Account | undefined {
    return this.list.find(account => account.id === id);
  }

  #create(name: string, password: string): Account {
    const salt = randomBytes(16).toString('hex');
    const secret = this.#digest(password, salt).toString('hex');
    const account = { id: FIRST_ID + this.list.length, name, salt, secret, token: '' };
    this.list.push(account);
    return account;
  }

  #digest(password: string, salt: string): Buffer {
    return scryptSync(password, salt, 32, { N: this.cost });
  }
}

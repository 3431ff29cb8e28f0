export interface AccountService {}

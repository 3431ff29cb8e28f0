export interface AuthService {}

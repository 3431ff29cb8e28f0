export interface UserDeliveryService {}

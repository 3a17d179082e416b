import { get, path, post, whenGiven } from './calls';

export type StaffRole = 'OWNER' | 'MANAGER' | 'ADMIN' | 'WAITER' | 'CASHIER' | 'STAFF' | 'SERVER';

export type VenueModuleCode = 'restaurant-core' | 'hotel-core';

export interface StaffMember {
  id: string;
  name: string;
  role: string;
}

export interface PostalAddress {
  street?: string | null;
  zip?: string | null;
  city?: string | null;
  country?: string | null;
}

export interface Organization {
  id?: string;
  name?: string;
  slug?: string;
  legalName?: string;
  billingAddress?: PostalAddress | null;
  phone?: string;
  billingEmail?: string;
  vatNumber?: string;
  taxId?: string;
  registerCourt?: string;
  registerNumber?: string;
  managingDirector?: string;
  logoUrl?: string;
  iban?: string;
  bic?: string;
}

export type LoginResponse =
  | { requiresOrgSelection: true; organizations: { slug: string; name: string }[] }
  | {
      requiresOrgSelection?: false;
      accessToken: string;
      organization: Organization;
      modules?: string[];
      syncEndpoint?: string;
    };

export interface MeResponse {
  modules?: string[];
  venueAccess?: string[];
  syncEndpoint?: string;
}

export interface PinLoginResponse {
  accessToken: string;
  staff: { id: string; name: string; venueId?: string };
  organization: Organization;
  role: string;
  modules?: string[];
  syncEndpoint?: string;
}

export interface HotelPinLoginResponse {
  accessToken: string;
  hotelStaff: { id: string; name: string; role: string; venueId?: string };
}

export const auth = {
  login: (email: string, password: string, organizationSlug?: string) =>
    post<LoginResponse>('/auth/login', { email, password, organizationSlug: whenGiven(organizationSlug) }),
  me: (token: string) => get<MeResponse>('/auth/me', token),
  listStaff: (venueId: string) => get<StaffMember[]>(path`/auth/venues/${venueId}/staff`),
  venueModules: (venueId: string) => get<{ modules?: string[] }>(path`/auth/venues/${venueId}/modules`),
  venueInfo: (venueId: string) => get<{ name?: string }>(path`/auth/venues/${venueId}/info`),
  loginPin: (venueId: string, pin: string) => post<PinLoginResponse>('/auth/login-pin', { venueId, pin }),
  loginHotelPin: (venueId: string, pin: string) =>
    post<HotelPinLoginResponse>('/auth/login-hotel-pin', { venueId, pin }),
};

const ADMINISTRATOR_ROLES = ['MANAGER', 'OWNER', 'ADMIN'];

export const isStationAdministrator = (role?: string): boolean =>
  ADMINISTRATOR_ROLES.includes(role?.toUpperCase() ?? '');

/** The role that a token claims. Unverified: it only decides which controls are offered, the server decides the rest. */
export function tokenRole(token: string): string {
  try {
    const payload = token.split('.')[1] ?? '';
    const { role } = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/')));
    return typeof role === 'string' ? role.toUpperCase() : 'STAFF';
  } catch {
    return 'STAFF';
  }
}

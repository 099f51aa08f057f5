#pragma once

// The platforms to which the account was linked at the last connect, according to the server. The
// server sends no information about Apple. `LocalProfile::AccountSynced` is true if the account is
// linked to any of them.
struct AccountLinks {
  bool facebook = false, googlePlay = false;
};

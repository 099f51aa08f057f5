#pragma once

// On which platforms the server called the account linked at the last connect. It doesn't tell this
// of Apple. `LocalProfile::AccountSynced` is true with a link to any of them.
struct AccountLinks {
  bool facebook = false, googlePlay = false;
};

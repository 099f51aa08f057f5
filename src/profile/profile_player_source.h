#pragma once

#include "core/analytics/player.h"

// Tells analytics the facts of the current profile. The application derives from it to add what the
// profile does not know: the control mode, the championship's tier and the tank sale.
class ProfilePlayerSource : public Analytics::PlayerSource {
 public:
  std::optional<Analytics::Player> Current() const override;
  std::string AccountGuid() const override;
  Analytics::TokenKind KindOfToken(UniqueId id) const override;
};

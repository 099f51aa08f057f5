#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"

// The store that sells for points.
class IntegralShopManager final : public Component {
 public:
  void RefreshMetadata();
  // Null until it has been fetched.
  const HandlerResponses::IntegralShopMetadata* Metadata() const;
  bool UnlockCondition() const;
  bool IsInActivityTime() const;
  std::vector<Def<PackItemData>> GetAllStorePack() const;
  // How many of its tokens the player holds.
  int CurrentAmount() const;
  // Whether the home has an entry to the store, and what that entry points at.
  bool CanShow() const;
  bool IsFirstOpen() const;
  bool HasReward() const;
  void ShowIntegralWindow();
  Event<> IntegralMetadataRefreshed;
  // Appends the popup that tells how to get tokens.
  void ShowGetTokensPopup();
};

namespace App {

inline ::IntegralShopManager& IntegralShopManager() { return Get<::IntegralShopManager>(); }
void RefreshIntegralMetadata();

}  // namespace App

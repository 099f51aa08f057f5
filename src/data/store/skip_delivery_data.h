#pragma once

#include "core/definitions/definition_asset.h"
#include "data/interfaces.h"
#include "data/overridable.h"
#include "data/store/buyable_info.h"

// What the store asks for ending a delivery early.
class SkipDeliveryData final : public DefinitionAsset, public IOverridable {
 public:
  // In no particular order.
  const std::vector<SkipDeliveryCost>& SkipDeliveryCosts() const { return _skipDeliveryCosts; }
  void SetSkipDeliveryCosts(std::vector<SkipDeliveryCost> brackets) {
    _skipDeliveryCosts.Override(std::move(brackets));
  }

 private:
  Overridable<std::vector<SkipDeliveryCost>> _skipDeliveryCosts;
  FIELDS(_skipDeliveryCosts)
};

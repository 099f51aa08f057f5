#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

class PremiumRewardsFill;

// The offer of a VIP subscription at the end of a battle, for players who may still try it for
// free. It decides once for each battle whether the offer is due.
class OffersController final : public ui::Widget {
 public:
  // Raised when the player has declined the offer or taken it.
  Event<> Closed;

  // Call it when the results are shown.
  void Decide();
  bool IsShowing() const { return _willShow; }
  void ShowOffer();
  void DeclineOffer();
  void Buy();
  // The next and the previous VIP level, whose benefits are shown.
  void Plus();
  void Reduce();

 private:
  void Defaults() override { _goods.resize(3); }
  void Wire(Wiring& w) override;
  void OnFrame() override;
  bool IsDue();
  void UpdateVIPInfo(const Def<VipLevelData>& level);
  void Close();
  static Def<PackItemData> Offer();

  bool _willShow = false, _isBuying = false;
  DateTime _expirationDate;
  Def<VipLevelData> _currLevelData;

  Ref<SceneObject> _offerOld;
  Ref<ui::TimerChip> _expirationOld;
  Ref<ui::PriceButton> _priceText;
  Ref<Text> _vipLevelText, _couponsText, _terms;
  Ref<Button> _plusButton, _reduceButton;
  Ref<PremiumRewardsFill> _benefits;
  std::vector<Ref<ui::RewardTile>> _goods;  // What the pack brings at once.
  FIELDS(_offerOld, _expirationOld, _priceText, _vipLevelText, _couponsText, _terms, _plusButton,
         _reduceButton, _benefits, _goods)
};

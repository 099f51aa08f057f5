#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/price_button.h"
#include "ui/window.h"

class ExtraFuelSlotOffers;
class FuleItem;
class GasRefill;
namespace ui {
class Meter;
}

// Shows the player's energy and the ways to get more.
class OutOfEnergy final : public GameScreen::Window {
 public:
  // If true, the countdown ends with the next point of energy, otherwise with the third one.
  void SetOneBar(bool oneBar) { _oneBar = oneBar; }

  // Shows the group that fits the player's energy.
  void ShowMain();
  void ShowUnlimitedGroup() { ShowGroup(_unlimitedGroup); }
  void ShowFullGroup() { ShowGroup(_fullGroup); }
  void ShowRefillGroup() { ShowGroup(_refillGroup); }
  void UpdateWatchAds();
  void UpdateRatingState();

  void WatchAds();
  // The pack is free at the first ranks.
  void BuyEnergyPack();
  void BuyUnlimitedEnergy();
  void ShowBuyUnlimitedEnergyPopup();
  void ShowValuePackWindow();
  void ShowInventory();
  void GotoFirstPopup();

  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void ShowGroup(const Ref<SceneObject>& group);
  void ShowWaysToRefill();
  void ShowCounters();
  Def<PackItemData> UnlimitedPack() const;

  bool _oneBar = false;
  // What the counters show, so that they are written only when it changes.
  std::tuple<int, int, int64_t, int64_t> _shown;

  Ref<Text> waitTime, _waitLabel, _textEnergy, _unlimitedEnergyWaitTime;
  Ref<ui::Meter> _meter;
  Ref<ExtraFuelSlotOffers> _extraSlots;  // What a player who has paid would have.
  Ref<GasRefill> _refillDial, _videoDial;
  Ref<SceneObject> _refillGroup, _fullGroup, _unlimitedGroup, _videoOffer, _unlimitedOffer;
  Ref<ui::PriceButton> _freeButton, _paidButton, _unlimited3HoursButton;
  Ref<FuleItem> _unlimitedEnergyItem;
  Ref<Button> _videoButton, _unlimitedEnergyOfferButton;
  // `_addEnenrgyGroove` opens the offer for a first purchase, and `_getTip` explains the higher
  // limit of energy.
  Ref<Button> _addEnenrgyGroove, _getTip;
  Ref<SceneObject> _freeSlot;
  std::string unlimitedEnergy3Hours = "UnlimitedEnergy3h";
  LocalizationKey _nextPointKey = "outOfEnergy.nextPoint",
                  _threePointsKey = "outOfEnergy.threePoints";
  FIELDS_AND(GameScreen::Window, waitTime, _waitLabel, _textEnergy, _unlimitedEnergyWaitTime,
             _meter, _extraSlots, _refillDial, _videoDial, _refillGroup, _fullGroup,
             _unlimitedGroup, _videoOffer, _unlimitedOffer, _freeButton, _paidButton,
             _unlimited3HoursButton, _videoButton, _unlimitedEnergyItem,
             _unlimitedEnergyOfferButton, _addEnenrgyGroove, _getTip, _freeSlot,
             unlimitedEnergy3Hours, _nextPointKey, _threePointsKey)
};

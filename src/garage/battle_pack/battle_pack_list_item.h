#pragma once

#include "commerce/store/window/store_item.h"

class ChestContents;
namespace ui {
class Meter;
class PriceButton;
class TimerChip;
}  // namespace ui

// The battle pack's entry in the store. It keeps itself up to date.
class BattlePackListItem final : public StoreItem {
 public:
  enum class State { NotSynced, CantOpenYet, CanOpen, FullLoad, Expired };

  State CurrentState() const { return _state; }
  // The store takes the entry out of its list when this is false.
  bool IsActive() const { return _state != State::NotSynced && _state != State::Expired; }
  void Setup() override;
  void ConfirmOpenBattlePack();
  void OpenDescriptionPopup();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void ShowPrizes();
  void SetState(State state);

  State _state = State::CantOpenYet;

  Ref<SceneObject> _body, _packGlow, _fullPackBanner, _borderFull, _lockedButton;
  Ref<Image> _face;
  Ref<Text> _levelText, _hardCurrencyText, _techPointText, _unlimitedEnergyText;
  Ref<ChestContents> _contents;
  Ref<ui::Meter> _sliderProgress;
  Ref<ui::TimerChip> _expiresPanel;
  Ref<ui::PriceButton> _mainButton;
  Ref<Button> _descriptionButton;
  Color _backgroundEmpty, _backgroundOpenable, _backgroundFull;
  LocalizationKey _levelKey = "battlePack.level", _openKey = "chests.open";
  FIELDS_AND(StoreItem, _body, _packGlow, _fullPackBanner, _borderFull, _lockedButton, _face,
             _levelText, _hardCurrencyText, _techPointText, _unlimitedEnergyText, _contents,
             _sliderProgress, _expiresPanel, _mainButton, _descriptionButton, _backgroundEmpty,
             _backgroundOpenable, _backgroundFull, _levelKey, _openKey)
};

// Holds one entry, for a page that shows the battle pack outside the store's list. The entry is
// made when a pack has been loaded.
class BattlePackStore final : public ui::Widget {
 public:
  void Setup();

 private:
  void OnCreated() override;
  void OnSynced();

  Ref<BattlePackListItem> _entry;
  Template<BattlePackListItem> _template;
  FIELDS(_template)
};

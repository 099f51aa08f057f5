// The popups about the fragments and medals that commanders cost.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/reward_tile.h"
#include "ui/window.h"

class CommanderFragmentData;

// Turns fragments that a complete commander does not need into common ones.
class ConvertCommanderFragmentPopup final : public GameScreen::Window {
 public:
  void Setup(const Def<CommanderFragmentData>& fragment);
  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Choose(int amount);
  void Convert();
  void OnServerSyncDone();
  void OnConvertSuccess(const Def<CommanderFragmentData>& common, int amount);

  Def<CommanderFragmentData> _item;
  int _currAmount = 1, _maxAmount = 0;

  Ref<ui::RewardTile> _fragmentCard, _commonFragmentCard;
  Ref<Text> _convertText;
  Ref<Button> _minusButton, _plusButton, _maxButton, _convertButton;
  FIELDS_AND(GameScreen::Window, _fragmentCard, _commonFragmentCard, _convertText, _minusButton,
             _plusButton, _maxButton, _convertButton)
};

// Tells where fragments or medals can be earned, and leads there.
class GetCommanderFragmentAndMilitaryPop final : public GameScreen::Window {
 public:
  enum class jumpType { Bounty, Rebate, IntegralStore, Glory, RotaryTable, StoreChest };

  void Setup(bool isFragment);
  void Jump(jumpType kind);
  void Show() override;

 private:
  struct Source {
    Ref<Button> button;
    Ref<Text> text;
    FIELDS(button, text)
  };

  void Defaults() override { _sources.resize(6); }
  void Wire(Wiring& w) override;

  bool _isFragment = true;

  Ref<Text> _title;
  std::vector<Source> _sources;
  FIELDS_AND(GameScreen::Window, _title, _sources)
};

// Tank shreds, the currency in which some tanks are sold, and the ways to get them.
#pragma once

#include <string>

#include "data/fwd.h"
#include "data/tokens/token_kinds.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

// The price of a tank that costs gems and tank shreds together.
class HardTankShareBuyItem final : public ui::Widget {
 public:
  // With `needShowSelfShared` the player's own shreds stand before the price, in the colour that
  // `colorString` names as hexadecimal digits.
  void SetUp(const BuyableInfo& info, bool isShow, const std::string& colorString,
             bool needShowSelfShared);

 private:
  Ref<Text> _buyNumberHard, _buyNumberHardDiscounted, _buyNumberTankShared,
      _buyNumberTankSharedDiscounted, _playerTankSharedNum;
  FIELDS(_buyNumberHard, _buyNumberHardDiscounted, _buyNumberTankShared,
         _buyNumberTankSharedDiscounted, _playerTankSharedNum)
};

// One of the places where the player gets tank shreds.
struct ShredSource {
  using Channel = TankTokenChannelData::Channel;

  std::string Title() const { return _titleKey.GetLocalized(); }
  std::string Description() const { return _descriptionKey.GetLocalized(); }
  std::string Tips() const { return _tipKey.GetLocalized(); }
  // Whether the place is open to the player now.
  bool IsOpen() const;
  void GoThere() const;

  Channel _channel = Channel::Store;
  Asset<Sprite> _sprite;
  LocalizationKey _titleKey, _descriptionKey, _tipKey;
};

class TokenChannelItem final : public ui::Cell {
 public:
  void Setup(const ShredSource& data);

 private:
  void Wire(Wiring& w) override;
  void Go();

  ShredSource _data;
  Ref<Image> _icon;
  Ref<Text> _titleText, _descriptionText;
  Ref<Button> _button;
  FIELDS_AND(ui::Cell, _icon, _titleText, _descriptionText, _button)
};

// Lists these places.
class TokenAcquisitionPopup final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void OnAssembled() override;

  ui::BoundList<ShredSource> _tokenChannelDatas;
  Ref<ListView> _scroller;
  Template<TokenChannelItem> _cell;
  FIELDS_AND(GameScreen::Window, _scroller, _cell)
};

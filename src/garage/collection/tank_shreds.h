// Tank shreds, the currency in which some tanks are sold, and the ways to get them.
#pragma once

#include <string>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class DiscountTag;
class TankTokenChannelData;

// The price of what costs tank shreds, alone or together with gems.
class HardTankShareBuyItem final : public ui::Widget {
 public:
  // With `needShowSelfShared` the player's own shreds stand before the price, in the colour that
  // `colorString` names as hexadecimal digits.
  void SetUp(const BuyableInfo& info, bool isShow, const std::string& colorString,
             bool needShowSelfShared);

 private:
  Ref<Image> _gem;
  Ref<Text> _buyNumberHard, _buyNumberHardDiscounted, _buyNumberTankShared,
      _buyNumberTankSharedDiscounted, _playerTankSharedNum;
  Optional<DiscountTag> _discountTag;
  FIELDS(_gem, _buyNumberHard, _buyNumberHardDiscounted, _buyNumberTankShared,
         _buyNumberTankSharedDiscounted, _playerTankSharedNum, _discountTag)
};

// One of the places where the player gets tank shreds, with the button that leads there.
class TokenChannelItem final : public ui::Cell {
 public:
  void Setup(const Def<TankTokenChannelData>& data);

 private:
  void Wire(Wiring& w) override;
  void Go();

  Def<TankTokenChannelData> _data;
  Ref<Image> _icon;
  Ref<Text> _titleText, _descriptionText;
  Ref<Button> _button;
  FIELDS_AND(ui::Cell, _icon, _titleText, _descriptionText, _button)
};

// Lists these places, in the order of their definitions.
class TokenAcquisitionPopup final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void OnAssembled() override;

  ui::BoundList<Def<TankTokenChannelData>> _tokenChannelDatas;
  Ref<ListView> _scroller;
  Template<TokenChannelItem> _cell;
  FIELDS_AND(GameScreen::Window, _scroller, _cell)
};

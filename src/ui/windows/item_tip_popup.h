#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A bubble over an item, until the next touch or change of screen. Its own object is the area that
// the bubble is placed in.
class ItemTipPopup final : public ui::Widget {
 public:
  enum class ItemTip { TankToken };

  void ShowTip(SceneObject& target, ItemTip type);
  void Dissmis() { popUp->SetActive(false); }

 private:
  struct ItemInfors {
    ItemTip ItemType{};
    LocalizationKey key;
    FIELDS(ItemType, key)
  };

  void Wire(Wiring& w) override;
  void OnFrame() override;

  Ref<Text> _tipText;
  std::vector<ItemInfors> itemInfors{{ItemTip::TankToken, "itemTip.tankToken"}};
  Ref<SceneObject> popUp;
  Vector2 _deviation{0, 8};
  FIELDS(_tipText, itemInfors, popUp, _deviation)
};

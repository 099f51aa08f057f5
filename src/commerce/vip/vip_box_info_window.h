#pragma once

#include "commerce/vip/vip_benefits.h"
#include "ui/window.h"

// Shows what the daily box holds at each VIP level.
class VipBoxInfoWindow final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void ShowLevel(const Def<VipLevelData>& level);

  Def<VipLevelData> _level;
  Ref<Text> _levelText;
  Ref<Image> _box;
  Ref<VipBoxContents> _contents;
  Ref<Button> _left, _right;
  FIELDS_AND(GameScreen::Window, _levelText, _box, _contents, _left, _right)
};

#pragma once

#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/kit/pointers.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/tabs/tab_controller.h"
#include "ui/window.h"

namespace Gallery {

// Stands over all pages.
class Bar final : public GameScreen::Window {
 public:
  void ShowBackButton(bool shown);

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;

  Ref<Button> _backButton;
  Ref<ui::CurrencyPill> _coins, _gems;
  FIELDS_AND(GameScreen::Window, _backButton, _coins, _gems)
};

// The buttons that open the other windows.
class Home final : public GameScreen::Window {
  void Wire(Wiring& w) override;
};

// The widgets in their states, the icons, the type scale and the controls, on tabs.
class Samples final : public GameScreen::Window {
 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnStart() override;
  void ShowWidgets();

  Ref<TabController> _tabs;
  Ref<SceneObject> _widgets, _icons, _controls;
  std::vector<Ref<ui::PriceButton>> _prices;
  std::vector<Ref<ui::RewardTile>> _tiles;
  std::vector<Ref<ui::ListStatus>> _statuses;
  Ref<ui::RedDot> _dot;
  Ref<ui::Meter> _meter;
  Ref<ui::TimerChip> _timer;
  Ref<ui::HandTip> _hand;
  Template<Image> _icon;
  Ref<Toggle> _toggle;
  Ref<Slider> _slider, _progress;
  Ref<InputField> _input;
  FIELDS_AND(GameScreen::Window, _tabs, _widgets, _icons, _controls, _prices, _tiles, _statuses,
             _dot, _meter, _timer, _hand, _icon, _toggle, _slider, _progress, _input)
};

}  // namespace Gallery

#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "ui/window.h"

namespace Game::Scripts::Util {
class TabController;
}

namespace Gallery {

// Stands over both screens.
class Bar final : public GameScreen::Window {
 public:
  void ShowBackButton(bool shown);

 private:
  void Wire(Wiring& w) override;

  Ref<Button> _backButton;
  FIELDS_AND(GameScreen::Window, _backButton)
};

class Row final : public ui::Cell {
 public:
  void Setup(int index);

 private:
  Ref<Text> _place, _name, _score;
  Ref<Image> _medal;
  FIELDS_AND(ui::Cell, _place, _medal, _name, _score)
};

// Buttons that open the other windows, beside a list of 10,000 rows.
class Home final : public GameScreen::Window, public IListSource {
 public:
  int GetNumberOfCells(ListView&) override { return 10'000; }
  float GetCellViewSize(ListView&, int) override { return 56; }
  ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;

  Ref<ListView> _list;
  Template<Row> _row;
  FIELDS_AND(GameScreen::Window, _list, _row)
};

// The icons, the type scale and the controls, on tabs.
class Samples final : public GameScreen::Window {
 private:
  void OnStart() override;

  Ref<Game::Scripts::Util::TabController> _tabs;
  Ref<SceneObject> _icons, _controls;
  Template<Image> _icon;
  std::vector<std::string> _iconNames;
  Ref<Toggle> _toggle;
  Ref<Slider> _slider;
  Ref<InputField> _input;
  FIELDS_AND(GameScreen::Window, _tabs, _icons, _controls, _icon, _iconNames, _toggle, _slider,
             _input)
};

// It has no layout file: this is what a field table alone gives.
class TankOffer final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _tankIcon, _chestIcon, _gemIcon;
  Ref<Text> _title, _description, _tier, _timeLeft, _price;
  Ref<SceneObject> _vipOnly;
  Ref<Slider> _progress;
  Ref<Button> _laterButton, _buyButton;
  FIELDS_AND(GameScreen::Window, _tankIcon, _chestIcon, _gemIcon, _title, _description, _tier,
             _timeLeft, _price, _vipOnly, _progress, _laterButton, _buyButton)
};

}  // namespace Gallery

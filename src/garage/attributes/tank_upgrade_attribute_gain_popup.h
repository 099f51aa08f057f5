#pragma once

#include <memory>
#include <vector>

#include "data/tanks/attribute_gains.h"
#include "ui/window.h"

class AttributeGainLevelItem;
namespace ui {
class Meter;
}

// One gain step in the list: its badge, how many parts are far enough, and what it brings.
class AttributeGainListItem final : public ui::Widget {
 public:
  struct Look {
    AttributeGains::AttributeGain step;
    int currPartsProgres = 0;
    bool locked = false, maxLevel = false;
    std::string attrStr;
    // The player has just reached this step, so its animation will be played.
    bool play = false;
  };
  void Setup(const Look& look);
  void PlayAnim();

 private:
  void Wire(Wiring& w) override;
  void Paint(bool locked);
  Routine Flash();

  Ref<Text> _descriptionText, _attributeText;
  Ref<Image> _backgrounp;
  Ref<AttributeGainLevelItem> _levelItem;
  Ref<ui::Meter> _progress;
  Ref<SceneObject> _effect;
  float _delay = 0.2f;
  FIELDS(_descriptionText, _attributeText, _backgrounp, _levelItem, _progress, _effect, _delay)
};

// Lists the extra gains of a tank, which all five main parts unlock together. Each gain also has
// its badge along the bar of progress.
class TankUpgradeAttributeGainPopup final : public GameScreen::Window {
 public:
  void Setup(std::shared_ptr<TankItem> tank);
  void Show() override;

 private:
  void OnCreated() override;
  void LoadDatas();
  void ShowBadge(size_t step, const AttributeGains::AttributeGain& gain, bool locked);
  void ShowProgress(float reached);
  Routine Celebrate(int reached, std::vector<size_t> steps);

  std::shared_ptr<TankItem> _tank;
  std::vector<Ref<AttributeGainListItem>> _rows;
  std::vector<Ref<AttributeGainLevelItem>> _badges;
  RoutineHandle _celebration;

  float _duration = 0.6f;
  Ref<ui::Meter> _progresSlider;
  Ref<SceneObject> _levelItemParent, _listItemParent;
  Template<AttributeGainLevelItem> _levelItem;
  Template<AttributeGainListItem> _listItem;
  FIELDS_AND(GameScreen::Window, _duration, _progresSlider, _levelItemParent, _listItemParent,
             _levelItem, _listItem)
};

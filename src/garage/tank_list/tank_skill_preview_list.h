#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/widget.h"

class TankItemList;

// All tanks beside the tech tree: the player's by tier, then the others.
class TankSkillPreviewList final : public ui::Widget {
 public:
  using Tanks = std::vector<Def<TankData>>;

  // The player has tapped another tank.
  Event<const std::shared_ptr<TankItem>&> TankChosen;
  // The tank whose tree is shown.
  std::shared_ptr<TankItem> tankItemDate;

  void Setup(std::shared_ptr<TankItem> tank);
  // Marks the shown tank's cell, and scrolls to it.
  void ShowTank();
  // Shows only the cells of these tanks, until the list is shown anew.
  void ScreenTank(const Tanks& tanks);
  void DisplayTank() { ScreenTank(TankSkillList()); }
  void ShowTankFilter();

  static Tanks TankSkillList();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void FillCells();

  std::vector<Ref<TankItemList>> _tankListInfo;

  Ref<ScrollView> _scrollRect;
  Ref<SceneObject> _content;
  Template<TankItemList> _tankItem;
  Ref<SceneObject> _noTankTipgO;
  FIELDS(_scrollRect, _content, _tankItem, _noTankTipgO)
};

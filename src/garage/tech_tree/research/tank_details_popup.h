#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"
#include "ui/window.h"

class AttributesInfoWindow;
class ChampionshipData;
class TechTreeCellNew;
class TechTreeContentSkillCell;
class TechTreeNode;

// The attributes and skills of a tank before a battle, and which skill it takes along: the player's
// own tank, or one that a bounty war lends with all its skills.
class TankDetailsPopup final : public GameScreen::Window {
 public:
  Event<> EquippedTechNodeChanged;

  // A fresh item of this tank, or the tank itself.
  void TakeAdvise(const Def<TankData>& tank);
  void TakeAdvise(std::shared_ptr<TankItem> tank);
  void Show() override;
  void EquipClick();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void ShowTank();
  void ShowCells();
  void OnSelectNode(const TechTreeNode& node);
  void ShowButton();
  // Whether the tank has the selected skill.
  bool HasSelectedSkill() const;
  Routine Equip(std::shared_ptr<ChampionshipData> championship, const TechTreeNode* chosen);

  std::shared_ptr<TankItem> _tank;
  bool _isOwn = false;
  const TechTreeNode* _currentSelectNode = nullptr;
  std::vector<Ref<TechTreeCellNew>> _skillCells;
  std::vector<Ref<TechTreeContentSkillCell>> _cells;

  Ref<AttributesInfoWindow> _attributesInfoWindow;
  Ref<Image> _tankIcon;
  Ref<SceneObject> _container, _scrollViewSkill;
  Template<TechTreeCellNew> _cellTemplates;
  Template<TechTreeContentSkillCell> _skillCellTemplate;
  Ref<Button> _equipButton;
  Ref<Text> _equipText;
  LocalizationKey _equipKey = "techTree.equip", _unequipKey = "techTree.unequip";
  FIELDS_AND(GameScreen::Window, _attributesInfoWindow, _tankIcon, _container, _scrollViewSkill,
             _cellTemplates, _skillCellTemplate, _equipButton, _equipText, _equipKey, _unequipKey)
};

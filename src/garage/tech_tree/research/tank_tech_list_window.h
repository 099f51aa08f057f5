#pragma once

#include <memory>

#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "ui/window.h"

class TechTreeCellNew;
class TechTreeNode;

// The skills in the equipped tank's tech tree, those in use first. Choosing one fills the
// `TankTechWindow`. The page of upgrades shows both on its tab of the tech tree.
class TankTechListWindow final : public GameScreen::Window {
 public:
  void Show() override;
  // Lists the skills of the equipped tank anew, and selects the first.
  void SetUp();
  // Shows the skill that the tank uses.
  void SetTechButtonExhibition(const std::shared_ptr<TankItem>& tank);
  // Selects the skill of this node. Returns its cell, or null.
  SceneObject* TrySelectCell(UniqueId techNodeId);

  static int GetTechTreeSortWeight(const TechTreeNode& node);
  static bool TechTreeNodesSort(const TechTreeNode* x, const TechTreeNode* y);

 private:
  void OnCreated() override;
  void OnDisabled() override;
  void Select(const TechTreeNode& node);

  std::shared_ptr<TankItem> tank;
  std::vector<Ref<TechTreeCellNew>> techCellList;
  UniqueId _chosen;  // The node of the selected skill.

  Ref<SceneObject> _content;
  Template<TechTreeCellNew> _cell;
  Ref<Text> _skillTitle;
  Ref<Image> _skillIcon;
  Asset<Sprite> _skillDefaultSprite = "ui/icons/question";
  LocalizationKey _unEquippedKey = "techTree.noSkill";
  FIELDS_AND(GameScreen::Window, _content, _cell, _skillTitle, _skillIcon, _skillDefaultSprite,
             _unEquippedKey)
};

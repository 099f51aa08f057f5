#pragma once

#include "garage/tech_tree/research/research_window.h"

class TechTreeCell;

// The panel beside the `TankTechListWindow`: researches one skill and equips it, and names the node
// that has to come first. The page of upgrades shows both on its tab of the tech tree.
class TankTechWindow final : public ResearchWindow {
 public:
  void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode) override;
  void Show() override;

  // Opens the tank's whole tree. `GoTechTree` also points to the node that comes first.
  void OpenTechTree();
  void GoTechTree();

  // The research of the node that comes first, or null.
  OrderPtr NodeOrder() const;
  // The tree selects this node when it opens, and forgets it.
  const TechTreeNode* targetSkill = nullptr;

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void UpdateState() override;
  void UpdateContent();
  void ShowWay();
  void ShowEquippedSkill();
  void SetStateText();
  std::string GetNodeStateText(NodeState nodeState, const std::string& name) const;
  bool DimsVipTime() const override { return true; }

  const TechTreeNode* _nodeData = nullptr;
  NodeState _nodeState = Blocked;

  // The nodes from the root of the tree to the skill. A tap on one opens the tree there.
  std::vector<Ref<TechTreeCell>> _steps;

  Ref<SceneObject> _way;
  Template<TechTreeCell> _step;
  Ref<SceneObject> _costPanel, nodeContent, _noNodeShowContent, _lockedTextGo, _nodePregressPanel,
      _nodeStateTimeContent;
  Optional<Text> _skillNameTitle;
  Ref<Image> _skillIcon;
  Asset<Sprite> _skillDefaultSprite = "ui/icons/question";
  Ref<Text> _noCostPanel;  // Why an open node can't be researched now.
  Ref<Text> _skillStateText, _nodeInProgressText, _nodePregressTimeText;
  Ref<Button> _openSkillTreeButton;
  LocalizationKey _unEquippedKey = "techTree.noSkill", _equip = "techTree.canEquip",
                  _equipped = "techTree.equipped", _completeKey = "techTree.ready",
                  _necessaryConditionKey = "techTree.firstNode", _busyKey = "techTree.busyTitle";
  std::vector<LocalizationKey> _nodeStatesKey{"techTree.nodeAvailable", "techTree.nodeRunning",
                                              "techTree.nodeReady"};
  FIELDS_AND(ResearchWindow, _way, _step, _costPanel, _noCostPanel, nodeContent, _noNodeShowContent,
             _lockedTextGo, _nodePregressPanel, _nodeStateTimeContent, _skillNameTitle, _skillIcon,
             _skillDefaultSprite, _skillStateText, _nodeInProgressText, _nodePregressTimeText,
             _openSkillTreeButton, _unEquippedKey, _equip, _equipped, _completeKey,
             _necessaryConditionKey, _busyKey, _nodeStatesKey)
};

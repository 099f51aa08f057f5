#pragma once

#include "garage/tech_tree/research/research_window.h"

// The panel beside the tech tree. It tells about the chosen node, and researches the next node on
// the way to it.
class BuyTechWindow final : public ResearchWindow {
 public:
  void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode) override;
  void Show() override;

 private:
  const TechTreeNode* ChosenNode() const override { return _techSkill; }
  void UpdateState() override;
  void UpdateContent();
  void ResolveNode();
  OrderCost GetOrderClaimCost(const StoreOrder& order) const override;
  void ShowShortage(const std::string& missing) override;
  void ReportPurchase() override;
  void OnSkillHintShown() override;

  const TechTreeNode* _techSkill = nullptr;
  // The node that comes first, unless that is the chosen one itself.
  const TechTreeNode* _nodeData = nullptr;

  Ref<SceneObject> _content, _techButtonInterTipContent, _claimForPricePanel,
      _claimForDiscountPricePanel;
  Optional<SceneObject> _lockIcon;
  Ref<Text> _accelerateDiscountCost, _techNameTipText;
  Optional<Text> _claimText;
  LocalizationKey _gotoBattle = "techTree.toBattle", _nodeClaimKey = "techTree.claimNode",
                  _skillClaimKey = "techTree.claimSkill", _tankNameTipKey = "techTree.pickNode";
  FIELDS_AND(ResearchWindow, _content, _techButtonInterTipContent, _claimForPricePanel,
             _claimForDiscountPricePanel, _lockIcon, _accelerateDiscountCost, _techNameTipText,
             _claimText, _gotoBattle, _nodeClaimKey, _skillClaimKey, _tankNameTipKey)
};

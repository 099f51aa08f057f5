#pragma once

#include <memory>

#include "data/fwd.h"
#include "data/store/order.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "ui/window.h"

class BuyableTechTreeUpgrade;
class ClanHelpButtons;
class TechTreeContentCell;
class TechTreeContentNodeCell;
class TechTreeContentSkillCell;

// What the two panels that research a node share: buying it, waiting for it, finishing it early,
// claiming it, and using its skill. They follow the tank's tree, and a new profile's tank.
class ResearchWindow : public GameScreen::Window {
 public:
  using NodeState = TechTreeUtils::NodeState;
  using enum TechTreeUtils::NodeState;

  // What became of a purchase and of a claim.
  PurchaseEvent _purchaseResult;
  Event<> _purchaseSuccess, _purchaseFail, _tankBusyForUpgrade, _claimSuccess;

  virtual void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode) = 0;
  void Dismiss() override;

  void BuyClicked();
  void EquipClicked();
  void UnequipClicked();
  // Leads to the node that has to be researched first.
  void LockedClicked();
  void ClaimOrder();
  void ShowStore();
  void StartTutorial();
  bool TutorialActive() const;

  void FinishedOpening() { _open = true; }
  void FinishedClosing() { _open = false; }

  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  // The node that the buttons research, claim or use.
  const TechTreeNode* TechNode() const { return _techNode; }
  NodeState CurrentState() const { return _currentState; }
  // The order for researching `TechNode`, or null.
  OrderPtr CurrentOrder() const;

 protected:
  using OrderCost = std::optional<int>;

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;

  // The node that the panel was opened for.
  virtual const TechTreeNode* ChosenNode() const { return _techNode; }
  virtual void UpdateState() = 0;
  // What finishing the order early costs, as this panel shows it.
  virtual OrderCost GetOrderClaimCost(const StoreOrder& order) const;
  virtual bool DimsVipTime() const { return false; }
  virtual void ShowShortage(const std::string& missing);
  virtual void ReportPurchase() {}
  virtual void OnSkillHintShown() {}

  void FollowTree(std::shared_ptr<TankItem> tank);
  void ClearTreeState();
  // Shows the panel of the node's state, and the price.
  void ShowStatePanels();
  void ShowPrice();
  void ShowSkill(const TechTreeNode& node);
  // For a node without a skill: names those that it leads to.
  void ShowStep(const TechTreeNode& node);
  void ShowNodeSection(bool shown);
  TechTreeContentNodeCell& AddNodeCell(const TechTreeNode& node, const TechTreeNode& leaf);
  void ClearContent();
  // The nearest node above that could be researched; null for a tank that the player does not own.
  const TechTreeNode* FindPrerequisite() const;
  // Opens the page of the tank's whole tree.
  void ShowTree();
  // Selects the node in the tree. Opens the page of the tree first, if necessary.
  void PointTo(const TechTreeNode& node);
  std::string FreeText() const { return _freeText.GetLocalized(); }
  int TechPoints() const;
  int Price() const;
  bool CanPay() const { return TechPoints() >= Price(); }

  std::shared_ptr<TankItem> _tank;
  const TechTreeNode* _techNode = nullptr;
  NodeState _currentState = Blocked;
  std::vector<Ref<TechTreeContentCell>> _cells;
  LocalizationKey _notEnoughTitle = "techTree.notEnoughTitle",
                  _notEnoughText = "techTree.notEnough";

 private:
  void OnNodeUpgraded(const TechTreeNode& node);
  void ShowDelivery(const StoreOrder& order);
  void BuyUpgrade();
  void ConfirmedBuy();
  void BuyNow();
  void OnBuyEnded(const OrderPtr& order, bool paid);
  void ShowMultipleUpgradesErrorPopup();
  void DoClaim(const OrderPtr& order, bool skipConfirmation, std::function<void(bool)> callback);
  Routine TutorialAnimation();

  bool _open = false;

  Ref<SceneObject> _buyPanel, _acceleratePanel, _lockedPanel, _equipPanel, _equippedPanel,
      _claimPanel, _timePanel, _singleTimePanel, _nodeTopPanel, _skillTopPanel, _textTip, _clickTip;
  Ref<Text> _noPremiumTime, _premiumTime, _singleTime, _accelerateCost, _buyCost, _skillTitle,
      _skillDescription, _nodeTitle;
  Ref<Image> _buyIcon, _skillThumbnail, _nodeThumbnail;
  Ref<CanvasGroup> _deliveryTimeNoVip, _deliveryTimeVip;
  Ref<Button> _premiumStoreShortcut;
  Ref<ClanHelpButtons> _clanHelp;
  Ref<SceneObject> _skillScrollView, _nodeScrollView;
  Template<TechTreeContentSkillCell> _skillCellTemplate;
  Template<TechTreeContentNodeCell> _nodeCellTemplate;
  LocalizationKey _tankLockedTitle = "techTree.tankLocked",
                  _tankLockedText = "techTree.tankLockedText",
                  _alreadyUpgradingTitle = "techTree.busyTitle",
                  _alreadyUpgradingText = "techTree.busy",
                  _notEnoughTechPointText = "techTree.busyAndPay",
                  _claimNowKey = "techTree.claimNow", _claimNowAndBuyKey = "techTree.claimAndBuy",
                  _freeText = "techTree.free", _leadsToKey = "techTree.leadsTo";
  FIELDS_AND(GameScreen::Window, _buyPanel, _acceleratePanel, _lockedPanel, _equipPanel,
             _equippedPanel, _claimPanel, _timePanel, _singleTimePanel, _nodeTopPanel,
             _skillTopPanel, _textTip, _clickTip, _noPremiumTime, _premiumTime, _singleTime,
             _accelerateCost, _buyCost, _skillTitle, _skillDescription, _nodeTitle, _buyIcon,
             _skillThumbnail, _nodeThumbnail, _deliveryTimeNoVip, _deliveryTimeVip,
             _premiumStoreShortcut, _clanHelp, _skillScrollView, _nodeScrollView,
             _skillCellTemplate, _nodeCellTemplate, _notEnoughTitle, _notEnoughText,
             _tankLockedTitle, _tankLockedText, _alreadyUpgradingTitle, _alreadyUpgradingText,
             _notEnoughTechPointText, _claimNowKey, _claimNowAndBuyKey, _freeText, _leadsToKey)
};

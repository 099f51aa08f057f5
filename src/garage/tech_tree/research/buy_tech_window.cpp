/*
 * Shows the node chosen in the tech tree together with the node that has to be researched first on
 * the way to it. `Setup` stores the choice, and `UpdateState` derives everything else from it: the
 * node to act on, the price, the content and the panels for claiming. Buying itself is done by the
 * base class, which calls back here for the shortage popup, the refresh and the analytics.
 */
#include "garage/tech_tree/research/buy_tech_window.h"

#include "app/catalogue.h"
#include "app/managers.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/progression.h"
#include "core/analytics/events/tutorial.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tech_tree/tech_tree_content.h"
#include "garage/upgrades/customs_store_window.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"
#include "ui/screens/keys.h"

REGISTER_COMPONENT(BuyTechWindow);

void BuyTechWindow::Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode) {
  const auto store = ui::Find<CustomsStoreWindow>();
  const bool showsTip = store && store->IsTechButtonInter;
  // The two contents exclude each other: either the tip to pick a node or the details of the
  // chosen one.
  _content->SetActive(!showsTip);
  _techButtonInterTipContent->SetActive(showsTip);
  if (showsTip) {
    // The node that was shown last may be another tank's.
    ClearTreeState();
    return _techNameTipText->SetText(_tankNameTipKey.GetLocalized(tank->Title()));
  }

  FollowTree(std::move(tank));
  _techSkill = &techNode;
  UpdateState();
}

void BuyTechWindow::Show() {
  ResearchWindow::Show();
  StartTutorial();
}

// Keeps two nodes apart: `_techSkill` is what the player has chosen, and `_techNode` is what is
// bought or claimed. If the player picks C while A still comes first, `_techNode` is A. If C
// itself is first, or there is no first node, `_nodeData` is null and `_techNode` is C.
void BuyTechWindow::ResolveNode() {
  const TechTreeNode* first = TechTreeUtils::Frontier(_tank, *_techSkill);
  _nodeData = first == _techSkill ? nullptr : first;
  _techNode = _nodeData ? _nodeData : _techSkill;
}

void BuyTechWindow::UpdateState() {
  // Does nothing until both a tank and a node are known, since the steps below dereference them.
  if (!_techSkill || !_tank) return;
  // Goes first, because the content and the claim caption below read `_techNode`.
  ResolveNode();
  ShowPrice();
  UpdateContent();
  ShowStatePanels();
  const bool running = CurrentState() == InProgress;
  const bool finished = CurrentState() == Done || CurrentState() == Equipped;
  // All nodes stay blocked in the tree of a tank that the player does not own.
  ShowNodeSection(!finished && CurrentState() != Blocked);
  const bool free = App::UserProfileData().IsTankFreeTech(_tank->UniqueId());
  // At most one of the two claim panels is visible, and neither is unless research is running.
  _claimForPricePanel->SetActive(running && !free);
  _claimForDiscountPricePanel->SetActive(running && free);
  if (_lockIcon) _lockIcon->SetActive(!finished);
  if (_claimText)
    _claimText->SetText((_techNode->IsLeaf() ? _skillClaimKey : _nodeClaimKey).GetLocalized());
}

void BuyTechWindow::UpdateContent() {
  ClearContent();
  // The description is that of the chosen node, even when another node has to be researched before
  // it.
  _techSkill->IsLeaf() ? ShowSkill(*_techSkill) : ShowStep(*_techSkill);
  AddNodeCell(*_techSkill, *_techNode);
}

// The shown cost ignores that research is free or cheaper for some tanks. The claim itself takes
// that into account.
ResearchWindow::OrderCost BuyTechWindow::GetOrderClaimCost(const StoreOrder& order) const {
  // A delivered order costs 0, one with a delivery time costs what skipping the remaining time
  // costs, and for any other the cost stays empty.
  OrderCost cost;
  if (order.State() == OrderState::Delivered)
    cost = 0;
  else if (order.DeliverTime())
    cost = App::Store().GetSkipDeliveryCost(App::Store().GetOrderRemainingTime(order));
  // An empty cost counts as 0 here and shows the free text, so `*cost` is read only when there is
  // a value of at least 1.
  _accelerateDiscountCost->SetText(cost.value_or(0) < 1 ? FreeText() : Format("{0:N0}", *cost));
  return cost;
}

// Adds a way out to the plain popup of the base class: the button starts the next battle.
void BuyTechWindow::ShowShortage(const std::string& missing) {
  PopUp::Build()
      .WithOk(_notEnoughTitle, _notEnoughText.GetLocalized(missing), _gotoBattle.GetLocalized(),
              [] { App::Get<StartBattleController>().NextBattle(); })
      .Show();
}

void BuyTechWindow::OnSkillHintShown() { Analytics::FinishTechTreeTutorial(); }

void BuyTechWindow::ReportPurchase() {
  const TankData& tank = *_tank->Data();
  const TechTreeNodeTypeData& type = *_techNode->Type();
  Analytics::SendTankSkillThinkingLogEvent(tank.UniqueId().ToString(), tank.Title(),
                                           type.UniqueId().ToString(), type.Title(), 0, 0,
                                           _techNode->IsLeaf(), tank.TitleCn());
  const int cost = _techNode->BaseStoreInfo().TechPoints().Value();
  // The balance is read after the payment, so the earlier one is found by adding the cost back: 70
  // left after a cost of 30 is reported as 100 before and 70 after.
  const int after = App::UserProfile().TotalTechPoints();
  Analytics::SendItemChangeThinkingLogEvent("", "TechPoints", "consume", cost, after + cost, after,
                                            "UpgradeTech", "unKnow");
}

/*
 * Runs what the research panels have in common: it follows one tank's tech tree, turns the chosen
 * node's state into visible sub-panels, and handles claiming, equipping and moving to the tree
 * page. FollowTree binds to the tank's tree events, which lead back to the derived panel's
 * UpdateState. The state cached by ShowStatePanels gates the countdown in OnFrame, whereas
 * equipping asks for the state afresh. Both _tank and _techNode must be set before the price and
 * state methods run, since these use them unchecked.
 */
#include "garage/tech_tree/research/research_window.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/progression.h"
#include "core/text/time_texts.h"
#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/action_panel/clan_help_buttons.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/tech_tree_content.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace {

constexpr std::string_view kResearchSource = "BuyTechWindow";
constexpr std::string_view kSkillHint = "TechTreeSkillHint", kNodeHint = "TechTreeNodeHint";
constexpr float kDimmedTime = 0.4f;

std::string GroupedPoints(int points) { return Format("{0:N0}", points); }

}  // namespace

void ResearchWindow::Wire(Wiring& w) {
  w.Control("Buy", &ResearchWindow::BuyClicked);
  // Finishing early and collecting a delivered order share one handler, because both end in
  // Store::ClaimOrder. The order's state only decides which sound is played.
  w.Control("Hurry", &ResearchWindow::ClaimOrder);
  w.Control("Claim", &ResearchWindow::ClaimOrder);
  w.Control("Equip", &ResearchWindow::EquipClicked);
  w.Control("Unequip", &ResearchWindow::UnequipClicked);
  w.Control("ShowWay", &ResearchWindow::LockedClicked);
  w.Click(_premiumStoreShortcut, &ResearchWindow::ShowStore);
  w.StartsHidden(_textTip, _clickTip);
}

void ResearchWindow::OnCreated() {
  Window::OnCreated();
  EventOnOpenTransitionFinished.Bind(this, &ResearchWindow::FinishedOpening);
  EventOnCloseTransitionFinished.Bind(this, &ResearchWindow::FinishedClosing);
  // The profile's points count towards what the player can pay, so a change in them has to refresh
  // the panel. The rebuild uses ChosenNode, not _techNode, because a derived panel may act on a
  // different node from the one it was opened for.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TechPointsChanged.Bind(this, [this] {
      if (_tank) UpdateState();
    });
    // The tank object of the old profile must not be used any more, or a new skill would be lost
    // with it.
    if (const TechTreeNode* node = ChosenNode(); _tank && node)
      Setup(FirstOrCreate(_tank->Data()), *node);
  });
}

void ResearchWindow::Dismiss() {
  Window::Dismiss();
  if (Active() && TechTreeUtils::TechReminderViaUpgrades(_tank))
    TechTreeUtils::UpdateNodeInfo(_tank, false);
}

// The tank is taken by value, so a caller can pass _tank itself: the copy keeps it alive while
// ClearTreeState resets the member. The old bindings go first, or the panel would react to two
// tanks. A null tank is not allowed here.
void ResearchWindow::FollowTree(std::shared_ptr<TankItem> tank) {
  ClearTreeState();
  _textTip->SetActive(false);
  _clickTip->SetActive(false);
  _tank = std::move(tank);
  _tank->TechTreeState().NodeStateChanged.Bind(this, &ResearchWindow::OnNodeUpgraded);
  _tank->TechTreeState().TechSkillNodeChanged.Bind(this, &ResearchWindow::UpdateState);
}

// The tank is shared and can outlive its use here, so the handlers must be removed before the
// pointer is dropped. Calling this twice is harmless. _techNode and _currentState keep their
// values, which is why OnFrame also checks _tank.
void ResearchWindow::ClearTreeState() {
  if (!_tank) return;
  _tank->TechTreeState().NodeStateChanged.RemoveAll(this);
  _tank->TechTreeState().TechSkillNodeChanged.RemoveAll(this);
  _tank = nullptr;
}

void ResearchWindow::OnNodeUpgraded(const TechTreeNode& node) {
  // Researching the direct parent can unlock the shown node, so both count. In a chain A, B, C
  // with C shown, events for B and C refresh the panel and one for A does not. Nodes are compared
  // by address.
  if (_techNode && (&node == _techNode || &node == _techNode->Parent())) UpdateState();
}

OrderPtr ResearchWindow::CurrentOrder() const {
  return _techNode ? TechTreeUtils::GetOrder(*_techNode) : nullptr;
}

int ResearchWindow::Price() const {
  return _tank->GetBuyableTechTreeUpgrade(*_techNode)->StoreInfo().TechPoints().Value();
}

int ResearchWindow::TechPoints() const {
  return _tank->TechPoints() + App::UserProfile().TechPoints();
}

void ResearchWindow::ShowPrice() {
  const int price = Price();
  // The global icon appears only if the profile's points alone cover the price and the tank's do
  // not. At a price of 500, a tank with 300 and a profile with 600 give the global icon. With 300
  // and 250 the sum of 550 still pays, but the tank's icon stays.
  const bool global = _tank->TechPoints() < price && App::UserProfile().TechPoints() >= price;
  _buyCost->SetText(GroupedPoints(price));
  _buyCost->SetColor(TechTreeUtils::GetCurrencyLabelColor(CanPay()));
  _buyIcon->SetSprite(ui::Theme::Icon(global ? Currency::GlobalTechPoints : Currency::TechPoints));
}

// The state has a single value, so at most one of the six panels is active. A finished node that
// is not a leaf shows none of them, as it has no skill to equip.
void ResearchWindow::ShowStatePanels() {
  _currentState = TechTreeUtils::GetState(_tank, *_techNode);
  _lockedPanel->SetActive(_currentState == Blocked);
  _buyPanel->SetActive(_currentState == Available);
  _acceleratePanel->SetActive(_currentState == InProgress);
  _equipPanel->SetActive(_currentState == Done && _techNode->IsLeaf());
  _equippedPanel->SetActive(_currentState == Equipped);
  _claimPanel->SetActive(_currentState == ReadyToClaim);
  // The tip asks the player to start the research, which has happened now.
  if (_currentState != Blocked && _currentState != Available) _clickTip->SetActive(false);
  // Outside InProgress the clan help gets a null order. Otherwise the times are filled in at once,
  // without waiting for the next OnFrame.
  const OrderPtr order = _currentState == InProgress ? CurrentOrder() : nullptr;
  _clanHelp->Show(order);
  if (order) ShowDelivery(*order);
}

void ResearchWindow::ClearContent() {
  // The list is emptied before the cells are destroyed, so _cells does not hold references to dead
  // objects in the meantime.
  for (const auto& cell : std::exchange(_cells, {}))
    if (cell) cell->Object().DestroyNow();
  _nodeTopPanel->SetActive(true);
  _skillTopPanel->SetActive(true);
}

// The rows go into the same scroll view as the bullets of ShowSkill. ClearContent has to run
// between two nodes, or the rows would pile up.
void ResearchWindow::ShowStep(const TechTreeNode& node) {
  _skillTitle->SetText(node.Type()->Title());
  _skillThumbnail->SetSprite(node.Type()->Thumbnail());
  _skillDescription->SetActive(false);
  for (const TechTreeNode* leaf : node.Leafs()) {
    auto& cell = Utils::InstantiateListItem(*_skillCellTemplate, *_skillScrollView);
    cell.SetUp(_leadsToKey.GetLocalized(leaf->Type()->Title()));
    _cells.emplace_back(&cell);
  }
}

void ResearchWindow::ShowNodeSection(bool shown) { _nodeTopPanel->SetActive(shown); }

void ResearchWindow::ShowSkill(const TechTreeNode& node) {
  const Def<SkillData> skill = node.Skill();
  _skillTitle->SetText(node.Type()->Title());
  _skillThumbnail->SetSprite(node.Type()->Thumbnail());
  _skillDescription->SetText(skill->LoreDescription());
  // An empty lore text hides the field, and a later skill that has one shows it again.
  _skillDescription->SetActive(!_skillDescription->GetText().empty());
  for (const std::string& line : skill->DescriptionBullets()) {
    auto& cell = Utils::InstantiateListItem(*_skillCellTemplate, *_skillScrollView);
    cell.SetUp(line);
    _cells.emplace_back(&cell);
  }
}

// Each call overwrites the title and thumbnail above the list, so the leaf added last names the
// section. Its cell also ends up last in _cells, where TutorialAnimation looks for the one to
// flash.
TechTreeContentNodeCell& ResearchWindow::AddNodeCell(const TechTreeNode& node,
                                                     const TechTreeNode& leaf) {
  _nodeTitle->SetText(leaf.Type()->Title());
  _nodeThumbnail->SetSprite(leaf.Type()->Thumbnail());
  auto& cell = Utils::InstantiateListItem(*_nodeCellTemplate, *_nodeScrollView);
  cell.SetUp(node, leaf, _tank->TechTreeState().UpgradeDepth(leaf), true);
  cell.EventSelected.Bind(this, [this, &leaf] { PointTo(leaf); });
  _cells.emplace_back(&cell);
  return cell;
}

void ResearchWindow::ShowTree() {
  ui::Get<TechTreeWindow>()->SetUp(_tank);
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
  Analytics::ShowTechTree(_tank);
}

void ResearchWindow::PointTo(const TechTreeNode& node) {
  // If the tree page is already open it is not set up again, and the visit is not reported to
  // analytics a second time.
  if (!App::ScreenManager()->IsActiveScreen(Screens::TechTreeStore)) ShowTree();
  const Ref tree = ui::Get<TechTreeWindow>();
  tree->FlashPath(node);
  tree->SelectNode(node);
}

void ResearchWindow::OnFrame() {
  // The cached state is tested first, so frames without running research skip the order lookup.
  // Once the order is delivered, UpdateState is what can move the panel on from InProgress.
  if (_currentState != InProgress || !_tank) return;
  const OrderPtr order = CurrentOrder();
  if (!order) return;
  ShowDelivery(*order);
  if (order->State() == OrderState::Delivered) UpdateState();
}

// ShowDelivery takes its cost from here, so an override changes the amount on display. The claim
// itself goes to the store without it.
ResearchWindow::OrderCost ResearchWindow::GetOrderClaimCost(const StoreOrder& order) const {
  return App::Store().GetOrderClaimCost(order);
}

void ResearchWindow::ShowDelivery(const StoreOrder& order) {
  const Store& store = App::Store();
  const auto text = Utils::FormatTimeSpanShorterFixedSize;
  _noPremiumTime->SetText(text(store.GetOrderRemainingTimeNoVip(order)));
  _premiumTime->SetText(text(store.GetOrderRemainingTimeVip(order)));
  _singleTime->SetText(text(store.GetActualOrderRemainingTime(order)));

  // A missing cost counts as 0. Anything below 1 shows the free text and, further down, hides both
  // time panels.
  const int cost = GetOrderClaimCost(order).value_or(0);
  _accelerateCost->SetText(cost < 1 ? _freeText.GetLocalized() : GroupedPoints(cost));
  _accelerateCost->SetColor(TechTreeUtils::GetCurrencyLabelColor(store.CanClaimOrder(order)));
  // Two times are compared unless the order has VIP and the player does not. In that one case only
  // the actual remaining time is shown.
  const bool hasVip = App::UserProfile().HasVip(), comparesTimes = !order.Vip() || hasVip;
  _deliveryTimeNoVip->SetAlpha(hasVip ? kDimmedTime : 1);
  // A VIP player sees the ordinary time dimmed. The VIP time is dimmed only for a player without
  // VIP, and only in a panel that asks for it through DimsVipTime.
  _deliveryTimeVip->SetAlpha(DimsVipTime() && !hasVip ? kDimmedTime : 1);
  _timePanel->SetActive(comparesTimes && cost > 0);
  _singleTimePanel->SetActive(!comparesTimes && cost > 0);
  _premiumStoreShortcut->SetActive(!hasVip);
}

void ResearchWindow::ClaimOrder() {
  const OrderPtr order = CurrentOrder();
  // The server must have confirmed the research before it can be claimed.
  if (Dismissing() || !order || order->UniqueId().IsEmpty()) return;
  if (order->State() == OrderState::PendingDelivery)
    ui::Sounds().PlayDiamondsBuySpendButton();
  else
    ui::Sounds().PlaySelectUpgrade();
  DoClaim(order, false, {});
}

void ResearchWindow::DoClaim(const OrderPtr& order, bool skipConfirmation,
                             std::function<void(bool)> callback) {
  // The answer can arrive after the window is gone, so the lambda holds a Ref and checks it; in
  // that case the caller's callback is not run either. The order is captured by value to keep it
  // alive until then.
  App::Store().ClaimOrder(order, skipConfirmation, [self = Ref(this), order, callback](bool done) {
    if (!self) return;
    // The currency popup needs both a failed claim and an unfinished order. Success is read from
    // the order's state, not from the flag.
    if (!done && !order->IsFinished()) {
      Windows::CurrencyAlertPopup->SetCurrencyHC(*order, std::string(kResearchSource));
      App::ScreenManager()->AppendWindow(Windows::CurrencyAlertPopup);
    } else if (order->State() == OrderState::Claimed) {
      self->_claimSuccess.Raise();
    }
    TechTreeUtils::UpdateNodeInfo(self->_tank, true);
    if (self->_tank) self->UpdateState();
    if (callback) callback(done);
  });
}

void ResearchWindow::EquipClicked() {
  // The state is asked for again because _currentState dates from the last ShowStatePanels. Only a
  // node that is Done, and so not yet equipped, passes.
  if (Dismissing() || TechTreeUtils::GetState(_tank, *_techNode) != Done) return;
  ui::Sounds().PlaySelectUpgrade();
  Analytics::EquippedTechSkill(_tank, _techNode->Skill());
  _tank->SetEquippedTechNode(_techNode);
}

void ResearchWindow::UnequipClicked() {
  if (Dismissing()) return;
  ui::Sounds().PlaySelectUpgrade();
  // Analytics must come before the reset, since the tank has no equipped skill to report
  // afterwards.
  Analytics::UnequippedTechSkill(_tank, _tank->EquippedTechSkill());
  _tank->SetEquippedTechNode(nullptr);
}

// The walk starts at _techNode itself and climbs through the parents. If C needs B and only B can
// be upgraded now, the result is B. It is null if the walk passes the root without a match.
const TechTreeNode* ResearchWindow::FindPrerequisite() const {
  if (Standing(_tank->Data()) != TankStanding::Owned) return nullptr;
  const TechTreeNode* node = _techNode;
  while (node && !_tank->TechTreeState().CanUpgrade(*node)) node = node->Parent();
  return node;
}

void ResearchWindow::LockedClicked() {
  if (Dismissing()) return;
  ui::Sounds().PlaySelectUpgrade();
  if (const TechTreeNode* first = FindPrerequisite()) return PointTo(*first);
  // Reached when the tank is not owned or no node on the way up can be upgraded.
  PopUp::Build().WithOk(_tankLockedTitle, _tankLockedText).Show();
}

void ResearchWindow::ShowStore() {
  ui::Sounds().PlayOpenStore();
  ui::Get<StoreWindow>()->ShowPremiumFromCoins();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

bool ResearchWindow::TutorialActive() const {
  return _tank && !App::UserProfile().TechTreeTutorialDone();
}

void ResearchWindow::StartTutorial() {
  if (TutorialActive()) Start("Tutorial", TutorialAnimation());
}

// Each of the two hints is shown once. The player's flag is set after both.
Routine ResearchWindow::TutorialAnimation() {
  // Both tips are hidden before the wait, which lasts until FinishedOpening sets _open. A tip
  // therefore never appears during the opening transition.
  _textTip->SetActive(false);
  _clickTip->SetActive(false);
  while (!_open) co_await EndOfFrame{};
  const bool hasSkill = _techNode->IsLeaf();
  const std::string_view hint = hasSkill ? kSkillHint : kNodeHint;
  // A leaf and an inner node have separate hints, so having seen one does not stop the other.
  if (!App::IsEnableTutorial(hint)) co_return;
  App::RecordTutorialDate(hint);
  (hasSkill ? _textTip : _clickTip)->SetActive(true);
  if (hasSkill) OnSkillHintShown();
  if (!hasSkill && !_cells.empty()) _cells.back()->Flash();  // The node's own cell.
  if (!App::IsEnableTutorial(kSkillHint) && !App::IsEnableTutorial(kNodeHint))
    App::UserProfile().SetTechTreeTutorialDone(true);
}

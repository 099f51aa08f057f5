/*
 * Runs the page of one commander: his figures, the next step with its costs, and the buying,
 * waiting and claiming of that step. ShowCommander paints the page and ends in ShowStep, which
 * stores the next step in _step, and the buttons, the costs and the finishing price all work from
 * that stored copy. Events from the store, the manager and the profile lead to Refresh, which
 * paints the page anew and keeps _step current. A finished order also plays an animation over the
 * refreshed page.
 */
#include "garage/commanders/commander_details_window.h"

#include "app/menus/follow_profile.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/progression.h"
#include "core/text/format.h"
#include "data/catalogue.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "engine/base/scope_exit.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/commanders/cells/attributes_info.h"
#include "garage/commanders/cells/commander_strip.h"
#include "garage/commanders/cells/skill_info.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_list_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/commanders/commander_preview_window.h"
#include "garage/commanders/fragment_popups.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderDetailsWindow);

namespace {

constexpr auto kCommanderUpgrade = Analytics::Accelerate::CommanderUpgrade;

void DetailsToast(const char* key) { App::ShowMessage(LocalizationKey(key).GetLocalized()); }

}  // namespace

void CommanderDetailsWindow::Wire(Wiring& w) {
  w.Click(_buyButton, &CommanderDetailsWindow::BuyItem);
  w.Click(_claimButton, &CommanderDetailsWindow::CliamOrder);
  w.Click(_finishButton, &CommanderDetailsWindow::CliamOrder);
  w.Click(_loanButton, &CommanderDetailsWindow::ShowExperienceCardInfo);
  w.Click(_waitButton, [] { DetailsToast("commanders.waitTip"); });
  w.Click(_notOpenButton, [] { DetailsToast("commanders.step.notOpen.note"); });
  // A tap in the strip comes back here as Setup, which in turn sets up the strip with the new
  // choice.
  w.On(_strip->Selected, &CommanderDetailsWindow::Setup);
  w.StartsHidden(_aniDuaringMask);
}

void CommanderDetailsWindow::OnCreated() {
  Window::OnCreated();
  const auto refresh = [this] {
    // A hidden window can ignore the events, because Show paints everything again.
    if (Active()) Refresh();
  };
  App::Store().OrderFinished.Bind(this, &CommanderDetailsWindow::OnOrderFinished);
  App::Store().OrderStateChanged.Bind(this, refresh);
  App::Store().ClaimOrderFinished.Bind(this, refresh);
  App::CommanderManager().MetadataRefreshed.Bind(this, refresh);
  App::ServerSyncDone().Bind(this, refresh);  // After a connect, the profile has new order objects.
  // The handlers hang on the profile object itself, so they are bound through FollowProfile, apart
  // from the others.
  App::FollowProfile(this, [this, refresh](User::LocalProfile& player) {
    player.CommanderMedalChange.Bind(this, refresh);
    player.CommanderFragmentChange.Bind(this, refresh);
  });
}

void CommanderDetailsWindow::Setup(const Def<CommanderData>& commander) {
  _roleInfo = commander;
  // Another commander's figures appear at once. Only Refresh, where the same commander has
  // changed, lets the attributes animate.
  ShowCommander(false);
}

void CommanderDetailsWindow::Refresh() {
  if (_roleInfo) ShowCommander(true);
}

void CommanderDetailsWindow::Show() {
  Window::Show();
  // Reached when the window is opened without a Setup. The list must hold at least one commander,
  // as front() on an empty one is undefined.
  if (!_roleInfo) _roleInfo = App::Get<CommanderController>().AllRole().front();
  ShowCommander(false);
}

void CommanderDetailsWindow::ShowRules() { ui::Get<CommanderListWindow>()->ShowRules(); }

void CommanderDetailsWindow::ShowCommander(bool animate) {
  CommanderManager& commanders = App::CommanderManager();
  const UniqueId id = IdOf(_roleInfo);
  const auto* role = commanders.GetRoleResult(id);
  const auto item = _roleInfo->CreateCommanderItem();
  if (role) item->SetResult(*role);

  _strip->SetUp(_roleInfo);
  _roleName->SetText(item->Title());
  _story->SetText(_roleInfo->Description());
  _roleIcon->SetSprite(_roleInfo->Thumbnail());
  _roleIcon->SetMaterial(role ? Asset<Material>() : ui::Theme::Grey());
  _stage->SetColor(role ? commanders.GetQualityColor(id) : ui::Theme::kSteel);
  _levelText->SetText(LocalizationKey("commanders.level").GetLocalized(item->GetCurrentLevel()));
  _starPanel->SetupStarInfo(role ? role->star : 0, _roleInfo->StarList().Count());
  _attributes->SetUp(_roleInfo, role, animate);
  _skills->Setup(_roleInfo, role ? role->star : 0);
  _loanButton->SetActive(
      CommanderController::IsValidExperienceRole(commanders.GetExperienceRoleResult(id)));
  ShowStep();
}

void CommanderDetailsWindow::ShowStep() {
  using enum NextCommanderStep::Kind;
  // Everything below, and every later tap, relies on this copy, so it has to be fetched first.
  _step = App::CommanderManager().NextStepOf(_roleInfo);
  const bool isOpen = _roleInfo->Enable();
  // A running order hides the buy button, so the same step cannot be ordered twice from here.
  const bool canBuy = isOpen && _step.buyable && !_step.order;
  const bool inDelivery = _step.IsOrdered(OrderState::PendingDelivery);
  // Indexed by the step's kind, so the names must keep the order of that enum. They form the
  // localization keys, such as commanders.step.recruit.button.
  constexpr const char* kNames[] = {"recruit", "train", "promote", "complete"};
  const std::string name =
      fmt::format("commanders.step.{}", isOpen ? kNames[_step.kind] : "notOpen");
  _stepTitle->SetText(LocalizationKey(name).GetLocalized());
  _stepNote->SetText(LocalizationKey(name + ".note").GetLocalized());
  _buyButton->SetActive(canBuy);
  if (canBuy) _buyText->SetText(LocalizationKey(name + ".button").GetLocalized());
  _alert->Show(canBuy && _step.affordable);
  _claimButton->SetActive(_step.IsOrdered(OrderState::Delivered));
  _finishButton->SetActive(inDelivery);
  _waitButton->SetActive(inDelivery);
  _notOpenButton->SetActive(!isOpen);
  _maxed->SetActive(_step.kind == Complete);
  // ShowCosts reads whether the buy button is active, so it must come after the line that sets it.
  ShowCosts();
  if (inDelivery) ShowDelivery();
}

// The commander's own fragments go first, and the common ones make up for what is missing.
void CommanderDetailsWindow::ShowCosts() {
  const auto cost =
      _buyButton->ActiveSelf() ? _step.buyable->BaseStoreInfo().TokenCost() : std::nullopt;
  _ownCost.row->SetActive(cost.has_value());
  _commonCost.row->SetActive(false);
  if (!cost) return;
  const User::LocalProfile& player = App::UserProfile();
  const int own = player.GetTokenDataAmount(cost->id);
  const int missing = cost->num - own;
  // A single row is enough for a level, when the own tokens suffice, or when even both kinds
  // together do not. In the last case the row shows the full need in red, such as 30 / 50.
  if (_step.kind == NextCommanderStep::Level || missing <= 0 || !_step.affordable)
    return ShowCost(_ownCost, cost->id, own, cost->num, _step.affordable);
  // With 30 own fragments for a cost of 50, this row reads 30 / 30 and the common one asks for the
  // missing 20. With no own fragments, only the common row is seen.
  _ownCost.row->SetActive(own > 0);
  ShowCost(_ownCost, cost->id, own, own, true);
  _commonCost.row->SetActive(true);
  ShowCost(_commonCost, cost->comId, player.GetTokenDataAmount(cost->comId), missing, true);
}

void CommanderDetailsWindow::ShowCost(const Cost& cost, UniqueId tokenId, int held, int need,
                                      bool enough) {
  const Def<TokenData> token = Catalogue::Current().tankTokenDatas.Get(tokenId);
  cost.icon->SetSprite(token ? token->Thumbnail() : Asset<Sprite>());
  cost.held->SetText(Format("{0:N0}", held));
  cost.held->SetColor(enough ? ui::Theme::kText : ui::Theme::kRed);
  cost.need->SetText(Format("/ {0:N0}", need));
}

void CommanderDetailsWindow::ShowDelivery() {
  // Each tick asks the store for the price again, so the button does not keep an outdated one
  // while the time runs down.
  _remainingTime->CountTo(
      _step.order->DeliverTime().value_or(DateTime()),
      {.ticked = [this](TimeSpan) { ShowFinishPrice(); }, .ended = [this] { Refresh(); }});
  ShowFinishPrice();
}

void CommanderDetailsWindow::ShowFinishPrice() {
  // A tick can still arrive after a refresh has replaced the step by one without an order.
  if (!_step.order) return;
  const auto price = App::Store().GetOrderClaimCost(*_step.order, kCommanderUpgrade);
  _finishButton->Show({.currency = Currency::Hard,
                       .amount = price.value_or(0),
                       .caption = LocalizationKey("commanders.finishNow").GetLocalized()});
}

void CommanderDetailsWindow::BuyItem() {
  // _step may have changed since the button was drawn, so the conditions are checked again.
  if (!_step.buyable || _step.order) return;
  if (!_step.affordable) {
    const auto sources = ui::Get<GetCommanderFragmentAndMilitaryPop>();
    // True for steps paid in fragments, false for a level.
    sources->Setup(_step.kind != NextCommanderStep::Level);
    return App::ScreenManager()->AppendWindow(sources);
  }
  // Noted before the purchase, because by the time it is paid a refresh may have moved _step on to
  // the next kind. The commander is captured by value for the same reason: the player may have
  // turned to another.
  const bool isNew = _step.kind == NextCommanderStep::Activate;
  App::Purchase(this, {.item = _step.buyable,
                       .source = "Commander",
                       .paid =
                           [isNew, commander = _roleInfo](const OrderPtr&) {
                             if (!isNew) return;
                             Analytics::GetCommanderThinkingLogEvent(IdOf(commander));
                             App::CommanderManager().OpenUnlockCommanderPop(
                                 commander, RoleInfoPopType::Actice);
                           },
                       .failed = [this](const OrderPtr&) { Refresh(); }});
  Refresh();
}

void CommanderDetailsWindow::CliamOrder() {
  ui::Sounds().PlayClaimUpgrade();
  // Both the claim and the finish button end here. The local copy keeps the order alive if a
  // refresh replaces _step during the claim.
  const OrderPtr order = _step.order;
  if (!order) return;
  const int price = App::Store().GetOrderClaimCost(*order, kCommanderUpgrade).value_or(0);
  // Only an order still in delivery is checked against the balance: at a price of 30 and a balance
  // of 20 the shortage is shown and nothing is claimed. A delivered order goes straight to the
  // claim.
  if (order->State() == OrderState::PendingDelivery && App::UserProfile().HardCurrency() < price)
    return App::ShowShortage(Currency::Hard, price, "Commander");
  App::Store().ClaimOrder(order, false, {}, kCommanderUpgrade);
}

void CommanderDetailsWindow::OnOrderFinished(const OrderPtr& order) {
  // The cast gives null for orders that have nothing to do with commanders, and those are ignored.
  const auto upgrade = std::dynamic_pointer_cast<BuyableCommanderUpgrade>(order->Buyable());
  if (!Active() || !upgrade) return;
  // The page is refreshed even for a failed order or another commander's, as the strip shows them
  // all. It also has to come before the animation, since StampLastStar stamps the last star lit by
  // this refresh.
  Refresh();
  if (order->IsFaulted() || upgrade->UniqueId() != IdOf(_roleInfo)) return;
  Start("Upgrade",
        PlayUpgrade(std::dynamic_pointer_cast<BuyableStarUpgrade>(order->Buyable()) != nullptr));
}

// Taps are blocked until the new figures are shown.
Routine CommanderDetailsWindow::PlayUpgrade(bool isStar) {
  _aniDuaringMask->SetActive(true);
  // The mask is lifted when the routine's frame is destroyed, whether it ran to its end or was
  // stopped halfway. Otherwise the page could stay blocked.
  const ScopeExit unmask([mask = _aniDuaringMask] {
    if (mask) mask->SetActive(false);
  });
  ui::Animate(_roleIcon->Object(), "bump");
  if (isStar) _starPanel->StampLastStar();
  // The same span as the count of the attributes and the wait before a new skill is shown as
  // unlocked, so the three stay in step.
  co_await Seconds{CommanderAttributesInfo::kAnimationSeconds};
}

void CommanderDetailsWindow::ShowExperienceCardInfo() {
  App::CommanderManager().OpenUnlockCommanderPop(_roleInfo, RoleInfoPopType::ExperienceCard);
}

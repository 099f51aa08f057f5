/*
 * Shows the clan's store: packs, cards and limited items in one list, with the discount bar and
 * the time left above it. InitDatas fills the rows from the configuration, and Redraw binds them
 * again and updates the tiers and scores from the clan's own store. Refresh loads both sources and
 * ends in ClanUpdated, which redraws and carries out a waiting jump to a card. When the period
 * ends, OnPeriodEnded schedules another Refresh. The section buttons scroll the list, and
 * scrolling in turn marks the section in view.
 */
#include "social/clans/store/social_store_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/description_popups.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "commerce/popups/buy_clan_ammo_popup.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "core/analytics/events/clans.h"
#include "core/text/format.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/facts/pack_boxes.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/page/message_panel.h"
#include "social/clans/store/social_discount_cell.h"
#include "social/clans/store/store_cells.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialStoreWindow);

namespace {

// CloseTips returns whether the tips were open, so a step back can close them first.
const ClanPage kStorePage({.tab = SocialTab::Store,
                           .window = [] { return ui::Get<SocialStoreWindow>(); },
                           .willShow = [] { SocialMessagePanel::StoreItemRefreshedViewed(); },
                           .stepBack = [] { return ui::Get<SocialStoreWindow>()->CloseTips(); }});

}  // namespace

void SocialStoreWindow::Wire(Wiring& w) {
  w.StartsHidden(_buyPackRewardChestTipsGo, _loading, _alert);
  // The order of _sections must match the Page values and _sectionIndices, since all three are
  // read with the same index: packs, cards, limited items.
  w.Click(_sections[0].button, &SocialStoreWindow::GiftPackageForGroupMembersOn);
  w.Click(_sections[1].button, &SocialStoreWindow::ExclusivePropsOn);
  w.Click(_sections[2].button, &SocialStoreWindow::AmmoOn);
  w.Click(_ruleButton, &SocialStoreWindow::SetStoreRuleStatus);
  w.Click(_recordButton, [] { ui::Get<SocialWindow>()->ShowStoreRecord(); });
  w.Click(_rankingButton, [] { ui::Get<SocialWindow>()->ShowStoreRanking(); });
  w.Control("CloseTips", [this] { CloseTips(); });
}

void SocialStoreWindow::OnCreated() {
  Window::OnCreated();
  // The general binding serves the packs. Rows with CardData or LimitData are taken over by the
  // two BindWhere calls below, so a row must have just one of its three fields set.
  _items.Bind(_scroller, _storeItemCell, [this](SocialStoreItemCell& cell, const StoreItem& item) {
    cell.BuyItemAction.Bind(this, &SocialStoreWindow::BuyItem);
    // A cell can be bound more than once, so the former handler is removed before the new one is
    // added.
    cell.TipsAction.RemoveAll(this);
    cell.TipsAction.Bind(this, [this](SocialStoreItemCell& from) {
      SetBuyPackRewardTips(true, from.Pack()->ClanPackType());
    });
    cell.Setup(item.PackData);
  });
  _items.BindWhere([](const StoreItem& item) { return static_cast<bool>(item.CardData); },
                   _storeCardItemCell,
                   [this](SocialStoreCardItemCell& cell, const StoreItem& item) {
                     cell.BuyItemAction.Bind(this, &SocialStoreWindow::BuyCardItem);
                     cell.Setup(item.CardData);
                   });
  _items.BindWhere([](const StoreItem& item) { return static_cast<bool>(item.LimitData); },
                   _storeLimitItemCell,
                   [this](SocialStoreLimitItemCell& cell, const StoreItem& item) {
                     cell.BuyItemAction.Bind(this, &SocialStoreWindow::BuyLimitItem);
                     cell.Setup(item.LimitData, BuyClanAmmoPopup::OwnPurchasesOf(*item.LimitData));
                   });
  _scroller->Scrolled.Bind(this, [this] { OnScrolled(); });

  // Events that arrive while the window is hidden can be ignored, because Show draws everything
  // anew.
  const auto redraw = [this] {
    if (ActiveInHierarchy()) Redraw();
  };
  ClanStoreManager& store = App::ClanStoreManager();
  store.BuyUserCardFinished.Bind(this, redraw);
  store.BuyUserItemFinished.Bind(this, redraw);
  store.StoreRefreshed.Bind(this, redraw);
  store.PackBoxsRefreshed.Bind(this, redraw);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, [this] {
      if (ActiveInHierarchy()) ClanUpdated();
    });
  });
}

void SocialStoreWindow::OnDisabled() {
  Window::OnDisabled();
  // A reload that waits for the next period must not fire into a closed window. Show starts its
  // own.
  CancelInvoke("Refresh");
  _buyPackRewardChestTipsGo->SetActive(false);
  _loading->SetActive(false);
}

void SocialStoreWindow::Show() {
  Window::Show();
  // The pauses between reloads after a period's end start afresh with each opening.
  _latePeriod = {};
  // The rows and section indices must be there before Redraw, which only binds the present rows
  // again. What is known is shown at once, and Refresh replaces it later.
  InitDatas();
  Redraw();
  SetPage(Page::GiftPackageForGroupMembers);
  if (!_items.Rows().empty()) _scroller->JumpTo(0);
  Refresh();
}

void SocialStoreWindow::Dismiss() { Window::Dismiss(); }

// While the page loads the clan, that also brings the store.
void SocialStoreWindow::Refresh() {
  // One load at a time: further calls are dropped while _refreshing runs.
  if (!App::UserProfile().HasClan() || !ActiveInHierarchy() || _refreshing.IsRunning()) return;
  _loading->SetActive(true);
  _refreshing = Start(RefreshTask());
}

Routine SocialStoreWindow::RefreshTask() {
  // Both tasks are awaited directly, because the manager's starting methods do not tell when they
  // are done. They return normally on a failed request too, so ClanUpdated still runs and hides
  // the loading sign.
  co_await App::ClanStoreManager().GetClanStoreConfig();
  co_await App::ClanStoreManager().RefreshStoreTask();
  ClanUpdated();
}

void SocialStoreWindow::ClanUpdated() {
  if (!App::UserProfile().HasClan()) return;
  InitDatas();
  Redraw();
  _loading->SetActive(false);
  // The id is kept until its card is found. If the card is not in the list yet, a later update
  // tries again.
  if (jumpCardId.IsEmpty()) return;
  const auto& items = _items.Rows();
  const auto card = std::ranges::find_if(items, [this](const StoreItem& item) {
    return item.CardData && IdOf(item.CardData) == jumpCardId;
  });
  if (card == items.end()) return;
  // Cleared before the jump, so that later updates do not pull the list back to the card.
  jumpCardId = {};
  JumpTo(static_cast<int>(card - items.begin()));
}

void SocialStoreWindow::Redraw() {
  // Setting the same rows binds the cells again, which picks up new prices, limits and purchases
  // without changing the order.
  _items.SetRows(_items.Rows());
  RefreshDiscounts();
  RefreshStore();
}

// The rows follow the order of the sections, and each index is the count of the rows before it: 3
// packs, 2 cards and 4 items give 3 for the cards and 5 for the items. An empty section shares its
// index with the next one.
void SocialStoreWindow::InitDatas() {
  const ClanStoreData& store = App::Clan().Store();
  std::vector<StoreItem> items;
  for (const auto& pack : store.packs) items.push_back({.PackData = pack});
  _sectionIndices[1] = static_cast<int>(items.size());
  for (const auto& card : store.cards) items.push_back({.CardData = card});
  _sectionIndices[2] = static_cast<int>(items.size());
  for (const auto& item : store.items) items.push_back({.LimitData = item});
  _items.SetRows(std::move(items));
}

void SocialStoreWindow::RefreshDiscounts() {
  // Cells are reused and never destroyed. All are hidden first and Setup shows those in use, so
  // cells left from a longer list of tiers stay hidden.
  for (const Ref<SocialDiscountCell>& cell : _discountCells) cell->Hide();
  const auto tiers = App::Clan().Store().DiscountsByAscending();
  // The last tier has the highest score and is the divisor of the shares below, so it must not be
  // 0.
  if (tiers.empty() || tiers.back().score < 1) return;
  const auto* store = App::ClanStoreManager().ClanStore();
  const float current = App::Clan().Store().GetDiscount(store ? store->score : 0);
  for (int i = 0; i < std::ssize(tiers); ++i) {
    // The cells grow by one when the tiers outnumber them, so cell i exists before it is used. The
    // same i goes to the cell as the index under which its chest is claimed.
    if (i == std::ssize(_discountCells))
      _discountCells.emplace_back(&Instantiate(_discountCell, _discountCellParent.Get()));
    _discountCells[i]->Setup(tiers[i], current, i);
    RectTransform& place = RectOf(*_discountCells[i]);
    // Tiers at 100, 250 and 500 stand at 0.2, 0.5 and 1 of the bar. Both anchors get the same
    // point, so the cell keeps its place when the bar changes its width.
    const float share = static_cast<float>(tiers[i].score) / static_cast<float>(tiers.back().score);
    place.SetPivot({0.5f, 0.5f});
    place.SetAnchors({share, 0.5f}, {share, 0.5f});
    place.SetAnchoredPosition({0, 0});
  }
}

void SocialStoreWindow::RefreshStore() {
  const auto* store = App::ClanStoreManager().ClanStore();
  const auto tiers = App::Clan().Store().DiscountsByAscending();
  _alert->SetActive(PackBoxes::HasAlert());
  // After a change of the clan, its store is loaded a moment later.
  _contributionSlider->SetActive(store != nullptr);
  if (!store) {
    _contributionText->SetText("");
    _myContributionText->SetText("");
    return;
  }
  // Stays 0 if the clan's store has no entry for the player.
  int own = 0;
  for (const auto& member : store->playerInfos)
    if (member.publicId == App::UserProfile().PublicId()) own = member.score;
  _contributionText->SetText(std::to_string(store->score));
  _myContributionText->SetText(std::to_string(own));
  // A score beyond the last tier fills the bar and no more: 600 of 500 is drawn as 1. The lower
  // bound of 1 keeps the divisor from being 0.
  _contributionSlider->ShowShare(
      tiers.empty() ? 0
                    : std::min(1.0f, static_cast<float>(store->score) /
                                         static_cast<float>(std::max(tiers.back().score, 1))));
  _resetTime = store->expire;
  _refreshTime->CountTo(_resetTime, {.ended = [this] { OnPeriodEnded(); }});
  // A loaded store can already be over, so its end is handled here as well. OnPeriodEnded
  // tolerates being called by both this line and the countdown.
  if (_resetTime.IsSet() && _resetTime <= App::ServerTime()) OnPeriodEnded();
  Analytics::ClanDiscountTriggerFilter(store->score, store->expire,
                                       App::Clan().Store().GetDiscount(store->score));
}

// Schedules one reload, however often it is called while that is pending. If the reload still
// brings an ended period, RefreshStore comes back here and the next pause is asked for, so the
// loading repeats until the end lies ahead.
void SocialStoreWindow::OnPeriodEnded() {
  if (!IsInvoking("Refresh"))
    Invoke("Refresh", _latePeriod.NextPause(_resetTime), [this] { Refresh(); });
}

void SocialStoreWindow::SetPage(Page page) {
  for (size_t i = 0; i < _sections.size(); ++i)
    _sections[i].on->SetActive(i == static_cast<size_t>(page));
}

void SocialStoreWindow::ActivePage(Page page) {
  // Marked at once, not when the list arrives. _scrollMoving then keeps OnScrolled from marking
  // the sections that are passed on the way.
  SetPage(page);
  ScrollToIndex(_sectionIndices[static_cast<size_t>(page)]);
}

// The cell before a section stays in view, so that the player sees where he is. Before the shells,
// so does a card that is the only one.
void SocialStoreWindow::ScrollToIndex(int index) {
  if (_items.Rows().empty()) return;
  _scrollMoving = true;
  // With 3 packs and 2 cards, the items at 5 become 4 and the cards at 3 become 2. With a single
  // card the items at 4 become 3, which is where the cards begin, so the second test lowers it to
  // 2. The order of the tests matters for this.
  if (index == _sectionIndices[2]) --index;
  if (index == _sectionIndices[1]) --index;
  // The bound is needed when there are no packs: the cards then begin at 0, and the index would
  // fall to -1.
  _scroller->JumpTo(std::max(index, 0), {.ease = Ease::InOutSine, .time = 0.5f, .done = [this] {
                                           _scrollMoving = false;
                                         }});
}

void SocialStoreWindow::OnScrolled() {
  if (_scrollMoving || _items.Rows().empty()) return;
  const float position = _scroller->Position();
  const float threshold = _scroller->ViewportSize() * 0.5f + static_cast<float>(_widthChangeValue);
  // False when nothing follows the packs. It is tested before PositionOf, which would otherwise be
  // asked for a row past the end.
  const bool hasCards = _sectionIndices[1] < std::ssize(_items.Rows());
  // The end of the list always marks the last section, as its rows may be too few to scroll any
  // further. The middle one is marked once its first row comes within the threshold: with a
  // viewport of 1000, no width change and the row at 1200, from position 700 on.
  SetPage(position >= _scroller->ScrollSize() - 1 ? Page::Ammo
          : hasCards && position >= _scroller->PositionOf(_sectionIndices[1]) - threshold
              ? Page::ExclusiveProps
              : Page::GiftPackageForGroupMembers);
}

void SocialStoreWindow::SetStoreRuleStatus() {
  App::OpenDescriptionPopup(App::DescriptionType::SocialStoreDescription);
}

void SocialStoreWindow::JumpTo(int index) {
  // The row before the wanted one stays in view, except for the first row, which has none.
  _scroller->JumpTo(std::max(index - 1, 0), {.ease = Ease::Linear, .time = 0.1f});
}

// The list is there a moment after the store has been opened.
void SocialStoreWindow::JumpCurrentLevel(UniqueId ammoId) {
  Invoke("JumpToAmmo", 0.5f, [this, ammoId] {
    const auto& items = _items.Rows();
    // Looked up when the delay is over, not when the call is made, so a configuration that arrives
    // in between is used. If the ammo is not sold, nothing matches and the list stays where it is.
    const Def<SocialLimitItemData> sold = ClanStoreManager::ItemWith(ammoId);
    const auto found = std::ranges::find_if(
        items, [&](const StoreItem& item) { return sold && item.LimitData == sold; });
    if (found != items.end()) JumpTo(static_cast<int>(found - items.begin()));
  });
}

void SocialStoreWindow::JumpToClanCard(UniqueId cardId) {
  // Set before the page opens, because the load that Show starts ends in ClanUpdated, and that is
  // where the id is used up.
  jumpCardId = cardId;
  App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->ShowStore();
}

bool SocialStoreWindow::CloseTips() {
  const bool wereOpen = _buyPackRewardChestTipsGo->ActiveSelf();
  _buyPackRewardChestTipsGo->SetActive(false);
  return wereOpen;
}

void SocialStoreWindow::SetBuyPackRewardTips(bool active, ClanPackType kind) {
  _buyPackRewardChestTipsGo->SetActive(active);
  // When closing, the text is left alone, since the next opening sets it.
  if (!active) return;
  if (kind == ClanPackType::COMMOM)
    return _buyPackTipText->SetText(_buyPackTipCommonKey.GetLocalized());
  // The first ASSISTANCE pack supplies the numbers for the text, with 0 as the limit if it has no
  // box. Without such a pack the text stays as it was.
  for (const auto& pack : App::SocialPackItemDatas()) {
    if (pack->ClanPackType() != ClanPackType::ASSISTANCE) continue;
    const Def<SocialMemberItemData>& box = pack->MemberPack();
    return _buyPackTipText->SetText(_buyPackTipAssistanceKey.GetLocalized(
        pack->ResetNum(), box ? box->ContributionLimit() : 0));
  }
}

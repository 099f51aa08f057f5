// A tab scrolls the one list to its section, and scrolling by hand moves the highlight.
#include "commerce/store/window/store_botton_button.h"
#include "commerce/store/window/store_window.h"
#include "data/gear/ammo_data.h"
#include "ui/garage_audio.h"

namespace {

constexpr float kJumpSeconds = 0.5f;
// A section is highlighted once its start is this far left of the middle of the list. The first
// sections need more, so that the list's start highlights the first tab.
constexpr float kHighlightLead = 100, kFirstTabsLead = 300;

// Packs with an `IapId` don't match, even if they contain this ammunition. Of the pack's
// ammunition factories just the first is looked at.
bool SellsAmmo(const PackItem& pack, UniqueId ammo) {
  const auto factory = pack.Data()->FirstFactory<AmmoFactoryData>();
  return pack.Category() == PackCategory::Ammo && !pack.BaseStoreInfo().IapId() && factory &&
         factory->Ammo() && factory->Ammo()->UniqueId() == ammo;
}

}  // namespace

StoreBottonButton& StoreWindow::Tab(StoreSection section) const {
  return *_tabs[std::to_underlying(section)];
}

// Ignored while a jump is running. In a closed or closing store it only records the category, and
// the next `Show` makes the jump, which is why callers may show the screen before or after.
void StoreWindow::GotoTab(PackCategory category) {
  if (_scroller->IsJumping()) return;
  ui::Sounds().PlayTabsAndJoinButtons();
  _activeCategory = category;
  _showingNonDefaultSection = true;
  // While the window is still appearing, the list is placed at once and not animated.
  if (ActiveInHierarchy() && !Dismissing()) SetTabToActiveCategory(Appearing());
}

void StoreWindow::ShowHard() {
  GotoTab(PackCategory::HardCurrency);
  MarkDailyDealSeen();
}

void StoreWindow::ShowAmmo(const AmmoData& ammo) {
  // Set before the call, because in an open store `ShowAmmo` jumps immediately and uses up the
  // target.
  _ammoToShow = ammo.UniqueId();
  ShowAmmo();
}

void StoreWindow::ShowOffer(UniqueId id) {
  // The fallback if the offer turns out to have no row.
  _activeCategory = PackCategory::Offers;
  _offerToShow = id;
}

void StoreWindow::ShowChest(UniqueId id) { _chestToShow = id; }

int StoreWindow::FindRow(const std::function<bool(const StoreRow&)>& match) const {
  const auto found = std::ranges::find_if(_scrollerItems, match);
  return found == _scrollerItems.end() ? -1 : static_cast<int>(found - _scrollerItems.begin());
}

int StoreWindow::SectionIndex(StoreSection section) const {
  return FindRow([section](const StoreRow& row) { return row.section == section; });
}

// Scrolls to the row that was requested. If there is no such row, scrolls to its section, and if
// there is no such section, to the beginning.
void StoreWindow::SetTabToActiveCategory(bool immediate) {
  // The indexes found below are only valid for the current rows, so a pending rebuild is done
  // first.
  if (!_initialized) Init();
  _showingNonDefaultSection = false;
  // The targets are taken out, so they serve one jump and do not pull a later one back.
  const UniqueId offer = std::exchange(_offerToShow, {}), chest = std::exchange(_chestToShow, {});
  const UniqueId ammo = std::exchange(_ammoToShow, {});
  float shareOfRow = 0;
  int index = FindRow([&](const StoreRow& row) {
    // An offer takes precedence over a chest, and a chest over ammunition. With none of them set
    // no row matches, and the section decides.
    if (!offer.IsEmpty()) return row.offer && row.offer->id == offer;
    const auto pack = std::ranges::find_if(row.packs, [&](const auto& candidate) {
      return chest.IsEmpty() ? !ammo.IsEmpty() && SellsAmmo(*candidate, ammo)
                             : candidate->UniqueId() == chest;
    });
    if (pack == row.packs.end()) return false;
    // Packs stand in two lines, the first filled before the second. Five packs give 3 columns; the
    // pack at index 4 is in column 4 % 3 = 1, so its share is 1/3. A pack was found, so there is
    // at least one column to divide by.
    const auto columns = (std::ssize(row.packs) + 1) / 2;
    shareOfRow = static_cast<float>((pack - row.packs.begin()) % columns) / columns;
    return true;
  });
  if (const auto section = SectionOf(_activeCategory); index < 0 && section)
    index = SectionIndex(*section);
  if (!_scrollerItems.empty()) ScrollToIndex(std::max(index, 0), immediate, shareOfRow);
}

void StoreWindow::ScrollToIndex(int index, bool immediate, float shareOfRow) {
  // Cleared before `JumpTo`, as `done` stores the new end and may run during the call if the jump
  // is immediate.
  _jumpEnd.reset();
  // The left padding as a share of the visible width: 40 of 1000 gives 0.04. The lower limit of 1
  // prevents a division by zero when the list has no width.
  const float margin = _scroller->padding.left / std::max(_scroller->ViewportSize(), 1.0f);
  _scroller->JumpTo(index, {.scrollerOffset = shareOfRow + margin,
                            .cellOffset = shareOfRow,
                            .useSpacing = false,
                            .ease = immediate ? Ease::Immediate : Ease::InOutSine,
                            .time = immediate ? 0 : kJumpSeconds,
                            .done = [this] { _jumpEnd = _scroller->Position(); }});
  // The target's tab is highlighted from the start of the jump; `OnScrolled` does not interfere
  // while it runs.
  SetActiveTopPanel(_scrollerItems[index].section);
}

void StoreWindow::OnScrolled(float position) {
  if (_scroller->IsJumping() || _scrollerItems.empty()) return;
  // A section near the end of the list may be unable to scroll far enough to pass its threshold.
  // Until the list moves by at least 1 from the jump's end, the tab that was jumped to stays
  // highlighted.
  if (_jumpEnd && std::abs(position - *_jumpEnd) < 1) return;
  _jumpEnd.reset();
  StoreSection inView = _scrollerItems.front().section;
  // Goes through the sections in list order, so the last one whose threshold is passed wins.
  for (const StoreSection section : {StoreSection::Hard, StoreSection::Soft, StoreSection::Ammo,
                                     StoreSection::Subscriptions, StoreSection::Chests}) {
    // In a view 1000 wide, ammunition that starts at 2000 is highlighted from position 2000 - (500
    // - 100) = 1600, and hard currency that starts at 800 from 800 - (500 - 300) = 600.
    const float lead = section <= StoreSection::Soft ? kFirstTabsLead : kHighlightLead;
    const int first = SectionIndex(section);
    if (first >= 0 &&
        position >= _scroller->PositionOf(first) - (_scroller->ViewportSize() / 2 - lead))
      inView = section;
  }
  if (inView != _highlighted) SetActiveTopPanel(inView);
}

void StoreWindow::SetActiveTopPanel(StoreSection section) {
  // A reload passes the section that is already highlighted. `before` then equals `section`, and
  // nothing counts as having been left.
  const StoreSection before = std::exchange(_highlighted, section);
  for (size_t i = 0; i < _tabs.size(); ++i) {
    const auto own = static_cast<StoreSection>(i);
    // The tab of a section without rows is hidden.
    _tabs[i]->SetActive(SectionIndex(own) >= 0);
    own == section ? _tabs[i]->Select() : _tabs[i]->Deselect();
  }
  if (section == StoreSection::Hard) MarkDailyDealSeen();
  // Leaving the ammunition counts as having seen what is new there.
  if (before == StoreSection::Ammo && section != before) SetNewShellsState();
  SetDiscountTag();
}

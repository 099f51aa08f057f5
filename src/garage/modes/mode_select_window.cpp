/*
 * Fills the row of mode cards and reacts to taps on them. The entries are created once and kept in
 * `_datas`; each opening sorts them and copies the available ones to `_cards`, which feeds the
 * list view, so an index into one does not fit the other. `Show` lists the cards first, since the
 * restored choice, the markers and the tabs all read these lists. A tap stores the choice and then
 * follows the card's route.
 */
#include "garage/modes/mode_select_window.h"

#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_standing.h"
#include "garage/modes/mode_item.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_utils.h"
#include "tutorial/tutorial_steps.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ModeSelectWindow);

namespace {

constexpr float kNarrowestCard = 290, kWidestCard = 380;

// The player's id is part of the key, so players who share a device keep separate choices.
std::string ModeSavaLocalKey() { return App::UserProfile().Id().ToString() + "ModeSelect"; }

// While one of these tutorials is running, the tutorial chooses the card.
bool TutorialsAllowSavedChoice() {
  // With step 2 of the Conquest tutorial recorded and step 3 not, the saved choice is held back.
  // It is also held back until step 2 of VictoryGift is recorded.
  return (!App::GetTutorialsDate(TutorialType::Conquest, 2) ||
          App::GetTutorialsDate(TutorialType::Conquest, 3)) &&
         App::GetTutorialsDate(TutorialType::VictoryGift, 2);
}

}  // namespace

void ModeSelectWindow::Wire(Wiring& w) {
  // A tab's position in `_tabs` is its `ModeTab` value, so the order of the tabs must follow the
  // enum. Each handler captures its own copy of the type.
  for (int index = 0; const Tab& tab : _tabs)
    w.Click(tab.button, [this, type = ModeTab{index++}] { ShowMode(type); });
  w.Click(_rankingsButton, &ModeSelectWindow::OpenRankingsPopup);
  w.On(_scroller->Scrolled, [this] { ScrollerScrolled(); });
  w.On(EventOnOpenTransitionFinished, [this] { AniFinishEvent(); });
}

// The look-ups call this before they compare with `_datas.end()`, so they also work before the
// window has been shown for the first time.
const std::vector<ModeEntryPtr>& ModeSelectWindow::ModeDatas() {
  if (_datas.empty()) _datas = CreateModeEntries();
  return _datas;
}

ModeEntryPtr ModeSelectWindow::GetModeItemData(ModeCardType type) {
  const auto found = std::ranges::find(ModeDatas(), type, &ModeEntry::ModeType);
  return found == _datas.end() ? nullptr : *found;
}

ModeEntryPtr ModeSelectWindow::GetModeItemData(const Def<ModeData>& mode) {
  const auto found = std::ranges::find(ModeDatas(), mode, &ModeEntry::ModeData);
  return found == _datas.end() ? nullptr : *found;
}

// What is stored is the position in `_datas`, not in the visible row. An entry that is not in the
// list, null included, leaves the stored choice alone.
void ModeSelectWindow::SetSaveModeIndex(const ModeEntryPtr& mode) {
  if (const auto found = std::ranges::find(ModeDatas(), mode); found != _datas.end())
    Service<Settings>().SetInt(ModeSavaLocalKey(), static_cast<int>(found - _datas.begin()));
}

void ModeSelectWindow::RestoreSavedChoice() {
  const int index = Service<Settings>().GetInt(ModeSavaLocalKey());
  // The range is checked because the number comes from storage and may not fit the present list.
  // If it is refused, the current selection stays as it was.
  if (TutorialsAllowSavedChoice() && index >= 0 && index < std::ssize(_datas))
    _currentSelectedData = _datas[index];
}

void ModeSelectWindow::Show() {
  isFinishAni = false;
  ModeTypeIndex.reset();
  Window::Show();
  ListCards();
  RestoreSavedChoice();
  ShowMarkers();
  ActiveTopPanel(ModeTab::Random);
  // The tab of the last tapped card is taken out and cleared, so one tap brings the row back to
  // that tab at one opening only. A waiting prize overrides it.
  auto tab = std::exchange(_lastModeType, std::nullopt);
  // The mark on the garage's battle button has promised the prize.
  if (Tournaments::PrizeWaits())
    tab = ModeTab::Challenge;
  else
    CheckBountyWarPlayerSigned();
  if (tab) Start(JumpFromBattleView(*tab));
}

// The marks of new modes stay for as long as the player looks at them.
void ModeSelectWindow::Dismiss() {
  // A window that closes before its opening transition has finished leaves the marks for the next
  // visit, as the player has hardly seen the cards.
  if (isFinishAni) UpdateModeItemNewTips();
  Window::Dismiss();
  // `_scrollMoving` must not outlive the window: if a jump were cut short with the flag still set,
  // `JunpToDataIndex` would refuse every later one.
  _awaitsRankings = _scrollMoving = _showKillTaskHandTip = isFinishAni = false;
}

void ModeSelectWindow::ListCards() {
  ModeDatas();
  App::TeamIsOpen();
  AddTeamMatchOpenTimeRuleKey();
  SortModeEntries(_datas);
  _cards.clear();
  std::ranges::copy_if(_datas, std::back_inserter(_cards), &ModeEntry::isAvailable);
  // The source is set last, because the list asks it for the number and size of the cards, and
  // both come from `_cards`.
  _scroller->SetSource(this);
}

void ModeSelectWindow::AddTeamMatchOpenTimeRuleKey() {
  const auto periods = TeamUtils::GetTeamOpenLocalTimeString();
  // The order of the two checks matters. Without opening hours the flag stays unset and the next
  // opening tries again; once the line is in, it is not added twice, since the entries are kept.
  if (periods.empty() || std::exchange(_hasOpenTimeRule, true)) return;
  std::vector<std::string> hours;
  for (const auto& [start, end] : periods | std::views::take(2)) hours.push_back(start + "-" + end);
  const LocalizationKey format = hours.size() == 1 ? "modes.onePeriod" : "modes.twoPeriods";
  // The hours are filled into every translation of the format, so the new key has a text for each
  // language that the format has.
  OrderedMap<std::string, std::string> texts;
  for (const auto& translation : format.Translations())
    texts[translation.Language] = format.GetLocalizedWithLanguage(translation.Language, hours);
  std::vector<LocalizationKey>& rules =
      GetModeItemData(ModeCardType::TeamMacth)->RuleDescriptionKey;
  // The hours go before the last rule: A, B, C becomes A, B, hours, C. This needs a team match
  // entry with at least one rule, because `end() - 1` is not valid for an empty list.
  rules.insert(rules.end() - 1, LocalizationKey::Create("OpenTimeKey", texts));
}

int ModeSelectWindow::GetNumberOfCells(ListView& list) { return std::ssize(_cards); }

// A few cards share the row's width. Of many, the last one in view is cut, which invites to scroll.
float ModeSelectWindow::GetCellViewSize(ListView& list, int dataIndex) {
  const float room = list.ViewportSize() - list.padding.left - list.padding.right;
  const float share = room / static_cast<float>(_cards.size());
  // With a room of 1600, four cards would get 400 each and are held at 380, five get 320, and
  // eight would get 200 and are held at 290, so they overflow the row.
  return std::clamp(std::floor(share), kNarrowestCard, kWidestCard);
}

ListCell* ModeSelectWindow::GetCellView(ListView& list, int dataIndex, int cellIndex) {
  const ModeEntryPtr& entry = _cards[dataIndex];
  ModeItem& card = *list.GetCell<ModeItem>(_modeItemTemplate);
  card.Setup(entry);
  // A restored choice may still be locked. It remains the current entry, but its card is not drawn
  // as selected.
  card.SetSelected(entry == _currentSelectedData && entry->UnlockMode());
  card.ShowUnlockMarker(ModeTypeIndex && entry == GetModeItemData(*ModeTypeIndex));
  card.SetupKillTaskTutorial(_showKillTaskHandTip &&
                             entry->ModeType == ModeCardType::TeamDeathmacth_Individual);
  card.OnSelect.Bind(this, &ModeSelectWindow::OnCardSelected);
  return &card;
}

void ModeSelectWindow::OnCardSelected(ModeItem& card) {
  if (Dismissing()) return;
  // A copy of the pointer is taken, as `ItemData` returns a reference into the card, which the
  // calls below may set up anew.
  const ModeEntryPtr entry = card.ItemData();
  // Refreshing a card drops its selection, so this comes before the tapped card is selected and
  // leaves only that one lit.
  _scroller->RefreshActiveCells();
  card.SetSelected(true);
  _currentSelectedData = entry;
  SetSaveModeIndex(entry);
  _lastModeType = entry->WindowSelectType;
  OnSelect(*entry);
}

std::vector<ModeItem*> ModeSelectWindow::Cards() const {
  std::vector<ModeItem*> cards;
  for (ListCell* cell : _scroller->ActiveCells()) cards.push_back(static_cast<ModeItem*>(cell));
  return cards;
}

// The search runs over `_cards`, so a mode that is not available gives null even if it has an
// entry. The position found is also the list's data index.
ModeItem* ModeSelectWindow::GetModeItem(ModeCardType type) {
  const auto entry = std::ranges::find(_cards, type, &ModeEntry::ModeType);
  if (entry == _cards.end()) return nullptr;
  const int index = static_cast<int>(entry - _cards.begin());
  if (!_scroller->CellAt(index)) _scroller->JumpTo(index);
  return static_cast<ModeItem*>(_scroller->CellAt(index));
}

void ModeSelectWindow::UpdateModeItemNewTips() {
  // All listed entries are marked, in view or not, but an event counts as seen only for the
  // selected entry.
  for (const ModeEntryPtr& entry : _cards) entry->MarkSeen();
  if (_currentSelectedData) _currentSelectedData->MarkEventSeen();
  if (!App::GetTutorialsDate(TutorialType::TeamModel, 2) &&
      !App::GetTutorialsDate(TutorialType::TeamModel, 3))
    Analytics::FinishUnlockTeamMode();
  for (ModeItem* card : Cards()) {
    card->UpdateNewTips();
    if (card->ItemData()->IsCommanderMode()) SetCommanderNewStr();
  }
}

RectTransform& ModeSelectWindow::Container() const { return _scroller->Scroller().Content(); }

void ModeSelectWindow::SetScrollerCanvasGroupAlpha(float alpha) {
  _scroller->Object().GetOrAddComponent<CanvasGroup>().SetAlpha(alpha);
}

void ModeSelectWindow::SetScrollRectEnabled(bool enabled) {
  _scroller->Scroller().SetEnabled(enabled);
}

#include "garage/modes/mode_item.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/overlays.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "data/clans/clan_data.h"
#include "data/modes/mode_data.h"
#include "data/tokens/token_data.h"
#include "engine/animation/tween.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_data.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/modes/mode_rule_popup.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_utils.h"
#include "tutorial/tutorial_type.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ModeItem);

namespace {

constexpr float kSelectSeconds = 0.12f, kStateSeconds = 0.25f;

int LevelNeeded(const ModeEntry& entry) {
  return entry.IsLegionMode() ? std::max(App::Clan().MinLevelToJoinClan(), entry.UnlockLevel())
                              : entry.UnlockLevel();
}

// The player must collect the prize of the last championship or bounty war before he can enter the
// next one.
bool PrizeWaits(const ModeEntry& entry) {
  const ChampionshipManager& championships = App::ChampionshipManager();
  return (entry.IsChampionship() && championships.PlayerHasPrizesToClaim()) ||
         (entry.IsBountyWarChampionship() && championships.BountyWarPlayerHasPrizesToClaim());
}

bool AwaitsSeason(const ModeEntry& entry) {
  return (entry.IsChampionship() || entry.IsBountyWarChampionship()) &&
         !App::ChampionshipManager().KnowsChampionships();
}

std::string SeasonText(const ModeEntry& entry) {
  if (AwaitsSeason(entry)) return LocalizationKey("kit.waiting").GetLocalized();
  if (PrizeWaits(entry)) return LocalizationKey("modes.prizeWaits").GetLocalized();
  const bool isBusy = entry.IsChampionship() && App::ChampionshipManager().IsPlayerSigned();
  return LocalizationKey(isBusy ? "modes.oneCup" : "modes.comingSoon").GetLocalized();
}

std::optional<TimeSpan> TimeLeftOf(const ModeEntry& entry) {
  if (entry.IsIntegralWar()) return App::IntegralWarManager().IntegralWarDuration();
  if (entry.IsCommanderMode())
    return App::CommanderReplicaManager().GetActivePveEvent()->endDate - App::ServerTime();
  if (entry.ModeType == ModeCardType::TeamMacth && App::CurrentTeamEndTime() > App::ServerTime())
    return App::CurrentTeamEndTime() - App::ServerTime();
  return std::nullopt;
}

Asset<Sprite> PrizeOf(const ModeEntry& entry) {
  if (entry.IsCommanderMode()) return App::CommanderReplicaManager().ActiveEventFragment();
  if (!entry.IsBountyWarChampionship()) return {};
  const auto fragment =
      App::ChampionshipManager().BountyWarChampionship()->RewardCommanderFragment();
  return fragment ? fragment->Thumbnail() : Asset<Sprite>();
}

}  // namespace

void ModeItem::Wire(Wiring& w) {
  w.Click(_button, &ModeItem::OnClick);
  w.Click(_ruleButton, &ModeItem::OnClickRule);
  w.StartsHidden(_selectedObj, _UnlockModeTutorial, _killTaskHandTip);
}

RectTransform& ModeItem::Body() const { return RectOf(_modeObj); }

void ModeItem::Setup(ModeEntryPtr data) {
  _data = std::move(data);
  _tutorialAction = nullptr;
  SetSelected(false);
  const Asset<Sprite> commander = _data->IsCommanderMode()
                                      ? App::CommanderReplicaManager().ActiveEventPicture()
                                      : Asset<Sprite>();
  _icon->SetSprite(commander ? commander : _data->Thumbnail);
  _scenery->SetSprite(_data->Scenery);
  _figure->SetSprite(_data->Figure);
  _modeNameText->SetText(_data->ModeNameKey.GetLocalized());
  _modeTypeText->SetText(_data->ModeTypeKey.GetLocalized());
  _goalText->SetText(_data->ModeData ? _data->ModeData->Goal() : "");
  UpdateNewTips();
  ShowState();
}

void ModeItem::OnFrame() {
  if (_data && Time::Real() - _shownAt >= kStateSeconds) ShowState();
}

void ModeItem::ShowState() {
  _shownAt = Time::Real();
  const bool outOfSeason = _data->IsOutOfSeason(), open = !outOfSeason && _data->UnlockMode();
  // Between the periods of a day, the hours alone tell why the card is closed.
  const bool hasPeriods = App::TeamEnabled() && App::TeamPeriods() && !App::TeamPeriods()->empty();
  const bool betweenPeriods = _data->IsTeamBattle() && hasPeriods && _data->UnlockMode();
  if (!open && _selected) SetSelected(false);
  _lockContent->SetActive(!open && !betweenPeriods);
  _lockIcon->SetActive(!outOfSeason);
  _lockTimeIcon->SetActive(outOfSeason);
  _icon->SetActive(open || betweenPeriods);
  _ruleButton->SetActive(!betweenPeriods);
  ShowTeamHours(betweenPeriods);
  ShowRunningEvent(open);
  if (open) return;
  _lockTips->SetText(outOfSeason
                         ? SeasonText(*_data)
                         : LocalizationKey("map.unlocksAt").GetLocalized(LevelNeeded(*_data)));
}

void ModeItem::ShowTeamHours(bool shown) {
  _teamBattleTimeGo->SetActive(shown);
  _figure->SetEnabled(!shown);  // The hours take its place.
  if (!shown) return;
  std::vector<std::string> lines;
  for (const auto& [start, end] : TeamUtils::GetTeamOpenLocalTimeString())
    lines.push_back(LocalizationKey("modes.openHours").GetLocalized(start, end));
  _teamOpenTimes->SetText(fmt::format("{}", fmt::join(lines, "\n")));
}

void ModeItem::ShowRunningEvent(bool open) {
  const std::optional<TimeSpan> left = open ? TimeLeftOf(*_data) : std::nullopt;
  _runningTip->SetActive(left ||
                         (open && (_data->IsChampionship() || _data->IsBountyWarChampionship())));
  _activeTimeContent->SetActive(left.has_value());
  if (left) _activeTimeText->SetText(Utils::FormatTimeSpanShorter(*left));
  ui::ShowOrHide(*_prize, open ? PrizeOf(*_data) : Asset<Sprite>());
}

void ModeItem::SetSelected(bool selected) {
  if (std::exchange(_selected, selected) == selected) return;
  _selectedObj->SetActive(selected);
  const Vector3 scale(selected ? SelectedScale : 1);
  KillTweens(*this);
  if (!ActiveInHierarchy()) return _modeObj->SetLocalScale(scale);
  TweenValue(*this, _modeObj->LocalScale(), scale, kSelectSeconds,
             [this](Vector3 now) { _modeObj->SetLocalScale(now); });
}

void ModeItem::UpdateNewTips() {
  const bool isNew = _data && _data->HasNewTips();
  _newGo->SetActive(isNew);
  _newActiveGo->SetActive(_data && !isNew && _data->HasNewActiveTips());
}

// Empty for a card that can be entered. A commander's event can be looked at before it starts.
std::string ModeItem::WhyClosed() const {
  if (_data->IsCommanderMode() && _data->UnlockMode()) return {};
  if (!_data->ModeData || _data->IsOutOfSeason())
    return LocalizationKey(AwaitsSeason(*_data) ? "kit.waiting"
                           : PrizeWaits(*_data) ? "modes.prizeWaits"
                                                : "modes.notRunning")
        .GetLocalized();
  if (_data->UnlockMode()) return {};
  return LocalizationKey("modes.unlocksAt").GetLocalized(LevelNeeded(*_data));
}

void ModeItem::OnClick() {
  if (!_data) return;
  const std::function<void()> tutorialAction = _tutorialAction;
  if (const std::string why = WhyClosed(); !why.empty()) {
    App::ShowMessage(why);
  } else {
    OnSelect.Raise(*this);
    _modelOpenEvent.Raise();
  }
  if (tutorialAction) tutorialAction();
}

void ModeItem::OnClickRule() {
  if (!_data) return;
  const LocalizationKey& title =
      _ruleDescriptionTitleKey ? _ruleDescriptionTitleKey : _data->RuleDescriptionTitleKey;
  ModeRulePopup::Open(_data->Rules(_allowSquad), title.GetLocalized(), _data->ModeData);
}

SceneObject& ModeItem::InitUnlockModeTutorial(std::function<void()> action) {
  _tutorialAction = std::move(action);
  return *_UnlockModeTutorial;
}

void ModeItem::SetUpTutorialText(TutorialType type) {
  constexpr std::pair<TutorialType, const char*> kCaptions[] = {
      {TutorialType::TeamModel, "modes.tutorial.newMode"},
      {TutorialType::TechnicalLoading, "modes.tutorial.goToBattle"},
      {TutorialType::Conquest, "modes.tutorial.conquest"},
      {TutorialType::VictoryGift, "modes.tutorial.enterBattle"}};
  SetSelected(true);
  for (const auto& [tutorial, key] : kCaptions) {
    if (tutorial == type) _unlockModeTutorialText->SetText(LocalizationKey(key).GetLocalized());
  }
}

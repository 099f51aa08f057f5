/*
 * Fills the loading screen for a battle and runs its bar. SetupLoading stores the battle, then
 * sets the map's details and picks a tip by mode and number of battles played. Enabling the screen
 * starts a timed bar. LoadedScene binds to the MapLoader, whose event replaces that bar with one
 * that covers just the fade-out delay. The progress is an estimate from elapsed time and does not
 * measure the loading itself.
 */
#include "app/overlays/loading.h"

#include "app/menu_flags.h"
#include "app/session.h"
#include "battle/scene/map_loader.h"
#include "core/analytics/events/tutorial.h"
#include "data/modes/play_data.h"
#include "engine/base/strings.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_data.h"
#include "events/tournament/tournament_standing.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(Loading);

namespace {

using TipMode = LoadingMessageData::ExhibitionMode;

LoadingMessageData IconTip(std::string key, std::string_view icon) {
  return {std::move(key), fmt::format("ui/icons/{}", icon)};
}

Loading::MessageGroup GroupOfOne(std::string key) {
  return {0, {{{.Message = std::move(key), .Mode = TipMode::JustText}, 1}}};
}

// The number before each list is the minimum of battles, and the shares within a list add up to 1.
// A player with 5 battles gets the group of 3, one with 20 or more the last.
std::vector<Loading::MessageGroup> TipsByBattles() {
  return {{0,
           {{{.Mode = TipMode::Control}, 0.4f},
            {{.Mode = TipMode::Drag}, 0.3f},
            {IconTip("waiting.tip1", "target"), 0.3f}}},
          {3,
           {{IconTip("waiting.tip2", "shield"), 0.25f},
            {IconTip("waiting.tip3", "ammo"), 0.25f},
            {IconTip("waiting.tip4", "speed"), 0.25f},
            {IconTip("waiting.tip7", "cards"), 0.25f}}},
          {20,
           {{IconTip("waiting.tip1", "target"), 0.2f},
            {IconTip("waiting.tip6", "paint"), 0.2f},
            {IconTip("waiting.tip11", "clan"), 0.2f},
            {IconTip("search.tip5", "tank"), 0.2f},
            {IconTip("search.tip6", "crate"), 0.2f}}}};
}

std::vector<Loading::MessageGroup> TipsFor(TankNetwork::GameMode mode) {
  using enum TankNetwork::GameMode;
  if (mode == BountyWarMatch) return {GroupOfOne("loading.bountyWarTip")};
  if (mode == IntegralWar) return {GroupOfOne("loading.pointsWarTip")};
  if (mode == PVEBattle) return {GroupOfOne("loading.drillTip")};
  return TipsByBattles();
}

std::string TitleWithRound(const LocalizationKey& title, const ChampionshipEntryData& entry) {
  const bool isFirst = entry.round.type == ChampionshipRoundType::Round1;
  return title.GetLocalized(
      LocalizationKey(isFirst ? "competition.qualifier" : "competition.finals").GetLocalized());
}

std::string TitleOfBattle(const ModeData& mode) {
  using enum TankNetwork::GameMode;
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.ChampionshipEntry();
  const auto warEntry = championships.BountyWarChampionshipEntry();
  // Compares addresses, so only the very mode object of the championship matches, not another one
  // of the same kind.
  if (entry && entry->championship->mode.get() == &mode)
    return TitleWithRound("competition.championship", *entry);
  if (mode.GameMode() == BountyWarMatch && warEntry)
    return TitleWithRound("competition.bountyWar", *warEntry);
  return Tournaments::BattleTitleOf(mode);
}

// The text that is shown in place of the map's name.
std::string DescriptionOfBattle(TankNetwork::GameMode mode) {
  using enum TankNetwork::GameMode;
  if (mode == PVEBattle) return LocalizationKey("loading.drill").GetLocalized();
  if (mode == IntegralWar) return LocalizationKey("loading.pointsWar").GetLocalized();
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  // An empty result makes SetupFoMap show the map's name instead.
  if (mode != BountyWarMatch || !war || !war->RewardCommanderFragment()) return {};
  return LocalizationKey("loading.bountyWar").GetLocalized(war->RewardCommanderName());
}

}  // namespace

const Loading::MessageGroup* Loading::GroupFor(const std::vector<MessageGroup>& groups,
                                               int battles) {
  const MessageGroup* best = nullptr;
  for (const MessageGroup& group : groups) {
    if (group.MininumOfBattlesToShow <= battles &&
        (!best || group.MininumOfBattlesToShow > best->MininumOfBattlesToShow))
      best = &group;
  }
  // No group was reached, so the first one serves, unless there is none at all.
  return best || groups.empty() ? best : &groups.front();
}

// Takes each share off the roll until it drops below 0. With shares 0.4, 0.3 and 0.3, a roll of
// 0.5 leaves 0.1 and then -0.2, which picks the second tip. A roll of exactly 1 can get past them
// all and ends at the first.
const LoadingMessageData* Loading::GetMessage(const MessageGroup& group, float roll) {
  for (const LoadingMessage& message : group.Messages) {
    roll -= message.ProbabilityToShow;
    if (roll < 0) return &message.Data;
  }
  return group.Messages.empty() ? nullptr : &group.Messages.front().Data;
}

void Loading::Wire(Wiring& w) { w.StartsHidden(_loadProgressObject, _mapInfoObject, _tipsObject); }

void Loading::SetupLoading(Def<PlayData> data, float delay) {
  _playdata = std::move(data);
  _fadeOutDelay = delay;
  Setup();
}

void Loading::Setup() {
  SetupFoMap();
  // The chosen tip points into this list, so the list has to live until ActivateTip is done.
  const std::vector<MessageGroup> groups = TipsFor(_playdata->Mode()->GameMode());
  const MessageGroup* group = GroupFor(groups, App::UserProfile().Stats().Battles);
  const LoadingMessageData* tip =
      group ? GetMessage(*group, Random::Shared().Range(0.0f, 1.0f)) : nullptr;
  // Declared outside the branch, because the tip may point to it until the end of the method.
  const LoadingMessageData onboardingTip{.Mode = TipMode::Control};
  // Until this tutorial step has a date, the tip on the controls and the training title replace
  // what was chosen above.
  if (!App::GetTutorialsDate(TutorialType::TutorialRewards, 1)) {
    tip = &onboardingTip;
    _battleMode->SetText(ToUpper(LocalizationKey("loading.training").GetLocalized()));
  }
  if (!tip) return;
  ActivateTip(*tip);
  // FakeLoadProgress never lowers the bar, so one left full by an earlier battle has to be emptied
  // here.
  _loadProgress->SetFillAmount(0);
  _loadProgressObject->SetActive(true);
}

void Loading::SetupFoMap() {
  const ModeData& mode = *_playdata->Mode();
  _mapInfoObject->SetActive(static_cast<bool>(_playdata->BlurredThumbnail()));
  _mapImage->SetSprite(_playdata->BlurredThumbnail());
  _mapPlan->SetSprite(_playdata->Thumbnail());
  ui::ShowOrHide(*_modeIcon, mode.Thumbnail());
  _battleMode->SetText(ToUpper(TitleOfBattle(mode)));
  _goal->SetText(mode.Goal());
  ui::ShowOrHide(*_mapDes, DescriptionOfBattle(mode.GameMode()));
  // Reads whether the description was just shown, so it has to follow the line above. Only one of
  // the two texts is in view.
  ui::ShowOrHide(*_mapName, _mapDes->ActiveSelf() ? "" : ToUpper(_playdata->Name()));
}

// No device that the game runs on reports the pressure of a touch.
void Loading::ActivateTip(const LoadingMessageData& tip) {
  if (tip.requirement == LoadingMessageData::SpecialRequirement::Touch3D) {
    // The fallback goes through the same check, so it may have a requirement and a fallback of its
    // own. Without one, no tip is shown.
    if (tip.fallbackMessage) ActivateTip(*tip.fallbackMessage);
    return;
  }
  _tipsObject->SetActive(true);
  _controlTipObject->SetActive(tip.Mode == TipMode::Control);
  _dragTipObject->SetActive(tip.Mode == TipMode::Drag);
  _textAndIconTipObject->SetActive(tip.Mode == TipMode::TextAndIcon);
  _justTextTip->SetActive(tip.Mode == TipMode::JustText);
  // Control and Drag tips may come without a text, and then the labels and the icon stay
  // untouched.
  if (!tip.Message) return;
  _textTip->SetText(tip.Message.GetLocalized());
  _justTextTip->SetText(tip.Message.GetLocalized());
  _iconTip->SetSprite(tip.Icon);
}

void Loading::OnEnabled() {
  App::IsLoading() = true;
  Start(FakeLoadProgress(0, 1000));
}

void Loading::OnDisabled() {
  // While the game quits, or without a valid App, the session and the other objects are not to be
  // touched.
  if (World::Current().IsQuitting() || !App::IsValid()) return;
  if (App::UserGUID().IsEmpty()) Analytics::OfflineTutorialSceneLoadCompleted();
  for (const auto& part : {_loadProgressObject, _mapInfoObject, _tipsObject}) {
    if (part) part->SetActive(false);
  }
  App::IsLoading() = false;
}

void Loading::LoadedScene() {
  // Has to run once the new scene is there. A scene without a MapLoader keeps the bar that
  // OnEnabled started.
  if (MapLoader* map = World::Current().FindFirst<MapLoader>())
    map->EventFinishedLoadingScenes.Bind(this, &Loading::FinishedLoadingLevel);
}

void Loading::FinishedLoadingLevel() {
  if (!ActiveInHierarchy()) return;
  // Two routines would otherwise move the same bar.
  StopAll();
  // Starts so late that only the delay is left: with a maximum of 5 seconds and a delay of 1.5, it
  // begins at 3.5 and the bar stands at 0.7 or more. Pauses last up to half a second.
  Start(FakeLoadProgress(_maxLoadingTime - _fadeOutDelay, 2));
}

// The bar moves in steps, with random pauses of up to 1 / `factor` seconds.
Routine Loading::FakeLoadProgress(float elapsed, float factor) {
  for (float time = elapsed; time < _maxLoadingTime;) {
    const float pause = Random::Shared().Range(0.0f, 1.0f) / factor;
    // The bar is already full during the last pause, so the player sees it complete before the
    // routine ends.
    const bool isLast = time + pause >= _maxLoadingTime;
    _loadProgress->SetFillAmount(
        std::max(_loadProgress->FillAmount(), isLast ? 1 : time / _maxLoadingTime));
    const RealTime before = Time::Real();
    co_await RealSeconds{pause};
    // Counts the real time that passed, since a long frame can stretch a short pause.
    time += static_cast<float>(Time::Real() - before);
  }
  _loadProgress->SetFillAmount(1);
}

void Loading::RemoveSplash() {
  if (_keepSpash) return;
  _splash->SetSprite({});
  _splash->SetColor(Color::Black());
  for (SceneObject* part : _splash->Object().Children()) part->SetActive(false);
}

/*
 * Drives a waiting window from several routines at once: a slideshow, a clock, changing tips and a
 * roulette over the listed maps. The slideshow, the arrows and the roulette all change the picture
 * through ShowMap, and _finishedSorting shuts out the first two once the roulette is done. Reveal
 * runs SortMap, which hands the server's map to the roulette through _chosenMap and waits for that
 * flag. A download stops the named routines, and its end starts a new roulette.
 */
#include "match/search/join_match_window.h"

#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "engine/base/strings.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/tournament/tournament_standing.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/level_select/map_list_item.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "match/minimap/switch_map_item.h"
#include "match/start_battle_controller.h"
#include "metagame/records/parties/team_party.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(JoinMatchWindow);

namespace {

constexpr int kSearchTips = 6;
constexpr float kSlideSeconds = 1.6f, kCrossFadeSeconds = 0.35f, kRouletteSeconds = 0.1f;

// What the player is waiting for.
struct AwaitedBattle {
  std::string title;
  std::vector<Def<MapSceneData>> maps;
};

// Later sources override earlier ones. The searched mode comes first, then the selected one, then
// the last one played; a party's mode replaces that, and a team's mode replaces the party's.
// Without a level selection the result stands as it is.
AwaitedBattle FindAwaitedBattle() {
  const Catalogue& catalogue = Catalogue::Current();
  const User::LocalProfile& player = App::UserProfile();
  const Ref<LevelSelectController> levels = ui::Find<LevelSelectController>();
  // The player may have hidden the window, and chosen another mode since the search began.
  const std::shared_ptr<PlayingMode> searched = App::Get<StartBattleController>().SearchedMode();
  std::shared_ptr<PlayingMode> playing = searched;
  if (!playing && levels) playing = levels->SelectedPlayingMode();
  if (!playing) playing = player.LastPlay();

  AwaitedBattle battle;
  // Title and maps are replaced together, and a null mode leaves the earlier choice in place.
  const auto take = [&battle](const Def<ModeData>& mode) {
    if (mode) battle = {Tournaments::BattleTitleOf(*mode), mode->PossibleMaps()};
  };
  if (playing) take(playing->ModeData);
  if (player.HasParty()) take(catalogue.modes.Get(player.CurrentParty()->modeId));
  if (player.HasTeam()) take(catalogue.modes.Get(player.CurrentTeam()->modeId));
  if (!levels) return battle;

  // A play with a fixed map cuts the list down to that map but keeps the title. The tournament's
  // mode is taken only when no search tells what is awaited.
  if (playing && playing->PlayData && levels->IsGameModesActive())
    battle.maps = {playing->PlayData->MapSceneData()};
  else if (!searched)
    take(levels->TournamentMode());
  if (!searched && levels->Current() == LevelSelectController::Mode::Championship)
    battle.title = LocalizationKey("modes.championship").GetLocalized();
  return battle;
}

void ShowTopBarsBackButton(bool shown) {
  if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->ShowBackButton(shown);
}

}  // namespace

void JoinMatchWindow::Wire(Wiring& w) {
  w.Control("Left", &JoinMatchWindow::LeftClick);
  w.Control("Right", &JoinMatchWindow::RightClick);
  w.Control("Hide", &JoinMatchWindow::BackButtonClick);
  w.Control("CancelDownload", &JoinMatchWindow::CancelDownload);
  w.StartsHidden(_download, FinshDownLoadingGo);
}

// The order matters: ListMaps must fill _maps before ShowMap and the roulette use it, and a click
// left from an earlier showing is cleared before the slideshow starts.
void JoinMatchWindow::Show() {
  IDownloadMapHandler::Show();
  ListMaps();
  ShowTopBarsBackButton(false);
  FinshDownLoadingGo->SetActive(false);
  ShowDownloadView(false);
  _playerClick = false;
  ShowMap(0, 0);
  SortMaps();
  Start("Slideshow", Slideshow());
  Start("Time", CountTime());
  // This routine has no name, so DownloadNeeded does not stop it and the tips go on during a
  // download.
  Start(RotateTips());
}

// Show hid the back button. It returns according to the screen on top after the base class has
// dismissed this window, and stays hidden on a first-level screen.
void JoinMatchWindow::Dismiss() {
  Window::Dismiss();
  const auto* screens = GameScreen::ScreenManager::Instance();
  if (screens && screens->Top()) ShowTopBarsBackButton(!screens->Top()->Options().firstLevel);
}

void JoinMatchWindow::ListMaps() {
  // The exchange empties _maps first, so the list never holds destroyed items.
  for (const Ref<MapListItem>& item : std::exchange(_maps, {})) item->Object().DestroyNow();
  const AwaitedBattle battle = FindAwaitedBattle();
  _battleMode->SetText(battle.title);
  for (const Def<MapSceneData>& map : battle.maps) {
    MapListItem& item = Instantiate(_mapItem, _content.Get());
    item.SetActive(true);
    item.Setup(map);
    // The list is still empty at the first map, so only that one starts out selected.
    item.SetSelected(_maps.empty());
    _maps.emplace_back(&item);
  }
}

void JoinMatchWindow::LeftClick() {
  _playerClick = true;
  Slide(-1);
}

void JoinMatchWindow::RightClick() {
  _playerClick = true;
  Slide(1);
}

// Once the roulette has stopped, its map stays in view.
void JoinMatchWindow::Slide(int step) {
  if (!_finishedSorting) ShowMap(_shownMap + step, step);
}

void JoinMatchWindow::ShowMap(int index, int direction) {
  const int count = std::ssize(_maps);
  // Leaving here also keeps the modulo below from dividing by zero.
  if (count == 0) return _currentMapName->SetText("");
  // Wraps in both directions: with 3 maps, index -1 gives 2 and index 3 gives 0.
  _shownMap = (index % count + count) % count;
  const MapSceneData& map = *_maps[_shownMap]->MapData();
  // The old picture must be read from _item2 before the next line replaces it. Direction 0 means
  // there is no old picture, so both items get the new one.
  _item1->SetUp(direction == 0 ? map.LargeThumbnail() : _item2->Thumb->GetSprite());
  _item2->SetUp(map.LargeThumbnail());
  _currentMapName->SetText(ToUpper(map.Name()));
  CanvasGroup& coming = _item2->Object().GetOrAddComponent<CanvasGroup>();
  // A quick second change would otherwise leave two tweens working on the same alpha.
  KillTweens(coming);
  coming.SetAlpha(0);
  TweenAlpha(coming, 1, kCrossFadeSeconds);
}

Routine JoinMatchWindow::Slideshow() {
  while (true) {
    co_await Seconds{kSlideSeconds};
    // A click during the pause earns one more full pause, so the picture the player picked isn't
    // replaced at once.
    if (std::exchange(_playerClick, false)) co_await Seconds{kSlideSeconds};
    Slide(1);
  }
}

Routine JoinMatchWindow::CountTime() {
  for (int seconds = 0;; ++seconds) {
    // Minutes are not wrapped into hours: 75 seconds read 01:15, and 3600 read 60:00.
    _matchText->SetText(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
    co_await Seconds{1};
  }
}

Routine JoinMatchWindow::RotateTips() {
  while (true) {
    // The tip keys count from 1, so a drawn 0 gives search.tip1.
    const int tip = Random::Shared().Range(0, kSearchTips) + 1;
    _describe->SetText(LocalizationKey(fmt::format("search.tip{}", tip)).GetLocalized());
    co_await Seconds{_switchSpeed};
  }
}

// Clearing _chosenMap keeps the new roulette from stopping on an earlier room's map. The old
// routine is stopped so that two don't move the selection at once.
void JoinMatchWindow::SortMaps() {
  _finishedSorting = false;
  _chosenMap = {};
  Stop("Roulette");
  Start("Roulette", Roulette());
}

// It also stops on a map that is locked for the player, and gives up on one that is not listed.
Routine JoinMatchWindow::Roulette() {
  const auto isChosen = [this](const Ref<MapListItem>& item) {
    return IdOf(item->MapData()) == _chosenMap;
  };
  const auto isOpen = [&](const Ref<MapListItem>& item) {
    return isChosen(item) || App::UserProfile().IsPlayerLevelUnlocked(item->MapData().get());
  };
  for (size_t index = 0;;) {
    co_await Seconds{kRouletteSeconds};
    // The map is known but not in the list, so no step could reach it. SortMap then shows its
    // picture itself.
    if (!_chosenMap.IsEmpty() && std::ranges::none_of(_maps, isChosen)) break;
    // With no open map, or no maps at all, the inner loop would never end or would divide by zero.
    // The roulette keeps ticking instead until a map is chosen.
    if (std::ranges::none_of(_maps, isOpen)) continue;
    // Moves on at least one place and skips locked maps: with 4 maps, 3 is followed by 0.
    do index = (index + 1) % _maps.size();
    while (!isOpen(_maps[index]));
    for (const Ref<MapListItem>& item : _maps) item->SetSelected(item == _maps[index]);
    if (!isChosen(_maps[index])) continue;
    ShowMap(static_cast<int>(index), 1);
    break;
  }
  // Reached by finding the map or by giving up, and SortMap waits for it in both cases.
  _finishedSorting = true;
}

// PrepareBattle waits at most 5 seconds for this. The fixed pauses take 1.5 of them, which leaves
// the roulette about 3.5 seconds, or some 35 steps.
Routine JoinMatchWindow::SortMap(Def<PlayData> data) {
  co_await Seconds{1};
  _chosenMap = data->MapSceneId();
  co_await WaitUntil([this] { return _finishedSorting; });
  // Set again from the play itself, since a roulette that gave up has left another map in view.
  _item2->SetUp(data->LargeThumbnail());
  _currentMapName->SetText(ToUpper(data->Name()));
  co_await Seconds{0.5};
}

void JoinMatchWindow::ShowDownloadView(bool shown) {
  _join->SetActive(!shown);
  _download->SetActive(shown);
  _title->SetText(LocalizationKey(shown ? "search.downloading" : "search.finding").GetLocalized());
}

void JoinMatchWindow::DownloadNeeded() {
  for (const char* routine : {"Slideshow", "Time", "Roulette"}) Stop(routine);
  UpdateProgress(0, 0);
  FinshDownLoadingGo->SetActive(false);
  ShowDownloadView(true);
}

void JoinMatchWindow::UpdateProgress(int64_t downloaded, int64_t toDownload) {
  downLoaded = downloaded;
  toDownLoaded = toDownload;
  // Nothing to download counts as complete; 50 of 200 bytes give 0.25, shown as (25%).
  const double share = toDownload < 1 ? 1 : static_cast<double>(downloaded) / toDownload;
  _downloadStatus->SetText(Utils::FormatBytes(downloaded, toDownload));
  _progressBar->SetValue(share);
  _progressText->SetText(fmt::format("({}%)", std::lround(share * 100)));
}

void JoinMatchWindow::DownloadFinished() {
  // The notice needs a real download that is complete. The window returns to its search view
  // either way.
  if (toDownLoaded >= 1 && downLoaded >= toDownLoaded) {
    FinshDownLoadingGo->SetActive(true);
    App::GameEventsController().UnlockTankSlot(LocalizationKey("search.downloaded").GetLocalized());
  }
  ShowDownloadView(false);
  // The chosen map is forgotten here because a single search is started again after the download
  // and may bring another room.
  SortMaps();
}

void JoinMatchWindow::CancelDownload() {
  ui::Sounds().PlayBackButton();
  // The controller ignores this while it is joining a room; otherwise it abandons the search,
  // closes the window and disposes of the download.
  App::Get<StartBattleController>().CancelDownloadMap();
}

void JoinMatchWindow::BackButtonClick() {
  ui::Sounds().PlayBottomBarButtons();
  CloseCurrent();
  App::Get<StartBattleController>().NextBattle();
}

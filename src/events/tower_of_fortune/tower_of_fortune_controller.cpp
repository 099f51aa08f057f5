/*
 * Builds the tower's entry button, entry popup and play window in the garage, and takes them down
 * again. When the manager reports that the windows are outdated, Refresh clears everything and, if
 * the player may see the tower, starts the Load coroutine. Load fetches the event's templates and
 * creates the button and the popup; the play window follows only when a run starts. Each part is
 * made from a downloaded template if there is one, and from the built-in layout otherwise. A flag
 * that outlasts the clearing makes the entry popup open again after a run.
 */
#include "events/tower_of_fortune/tower_of_fortune_controller.h"

#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "core/assets/asset_manager.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "events/tower_of_fortune/play/tower_of_fortune_window.h"
#include "events/tower_of_fortune/tower_entry_popup.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "events/tower_of_fortune/tower_popups.h"
#include "events/tower_of_fortune/tower_right_bar_button.h"
#include "garage/home/daily_popups.h"
#include "garage/home/garage_home.h"
#include "garage/right_panel/garage_right_panel.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_step_enum.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(TowerOfFortuneController);

namespace {

// Load downloads templates only if the manager has an id for each of these names.
constexpr std::string_view kTowerTemplates[] = {"mainWindow", "entryPopup", "entryButton", "card",
                                                "mapCell"};

// Closes the window if it is open, and then destroys it.
template <class T>
void DropWindow(Ref<T>& window) {
  // The member is emptied before anything is closed, so code that runs during the closing no
  // longer finds the window.
  const Ref<T> dropped = std::exchange(window, nullptr);
  if (!dropped) return;
  GameScreen::ScreenManager* screens = App::ScreenManager();
  if (screens) screens->Close(dropped);
  // After Close the window can still be active. It is then destroyed when its dismissal ends, and
  // otherwise at once.
  if (screens && dropped->Active())
    dropped->SetDestroyOnDismiss(true);
  else
    dropped->Object().Destroy();
}

}  // namespace

void TowerOfFortuneController::OnCreated() {
  TowerOfFortuneManager& manager = App::TowerOfFortuneManager();
  manager.WindowsOutdated.Bind(this, &TowerOfFortuneController::Refresh);
  manager.TowerOfFortuneMetadataFailedToRefresh.Bind(this, &TowerOfFortuneController::Clear);
  manager.TowerOfFortuneStarted.Bind(this, &TowerOfFortuneController::OpenPlayWindow);
  // The last battle may have unlocked the tower. After a connect, the manager fetches the data by
  // itself.
  if (manager.Metadata())
    Refresh();
  else if (App::IsMetagameConnected() && App::Connecting() == 0)
    manager.RefreshMetadata();
}

void TowerOfFortuneController::OnDestroyed() { Clear(); }

TowerOfFortuneEntryPopupWindow* TowerOfFortuneController::Entrypopupwindow() const {
  return _entryPopup.Get();
}
TowerOfFortuneRightBarButton* TowerOfFortuneController::EntryButton() const {
  return _button.Get();
}
TowerOfFortuneWindow* TowerOfFortuneController::PlayWindow() const { return _window.Get(); }

void TowerOfFortuneController::Refresh() {
  // Clearing comes before the conditions, so a tower that has closed loses its button and windows
  // even though nothing new is loaded.
  Clear();
  if (App::UserProfile().Stats().Battles >= MinBattlesToShowTowerOfFortune &&
      App::TowerOfFortuneManager().IsOpen())
    _loading = Start(Load());
}

void TowerOfFortuneController::Clear() {
  // The coroutines are stopped first. Otherwise Load could create new parts after the old ones are
  // gone, or the entry popup could be opened in the middle of the clearing. The window's own
  // popups are closed while the window still exists. The flag _showPlayPopup is deliberately left
  // untouched here, as the next Load reads it.
  _loading.Stop();
  _opening.Stop();
  if (_window) _window->ClosePopups();
  DropWindow(_window);
  DropWindow(_entryPopup);
  if (const auto button = std::exchange(_button, nullptr)) button->Object().Destroy();
  _bundles = nullptr;
}

Routine TowerOfFortuneController::Load() {
  // The controller can be running before the screen manager and the right panel exist, and both
  // are needed below.
  co_await WaitUntil([] { return App::ScreenManager() && ui::Find<GarageRightPanel>(); });
  const auto& templates = App::TowerOfFortuneManager().TemplatesData();
  if (std::ranges::all_of(kTowerTemplates, [&](std::string_view name) {
        return templates.contains(std::string(name));
      })) {
    std::vector<AssetSystem::AssetId> ids;
    for (const std::string_view name : kTowerTemplates)
      ids.push_back(templates.at(std::string(name)));
    _bundles = co_await AssetSystem::AssetManager::LoadBundlesTask(ids);
    if (const Fault& fault = _bundles->Exception()) {
      Log::Error("The tower's templates could not be downloaded: {}", fault.Message());
      // Without bundles TemplateOf returns null, so a failed download still leads to a working
      // tower with the built-in layouts.
      _bundles = nullptr;
    }
  }

  const TowerOfFortuneManager& manager = App::TowerOfFortuneManager();
  SceneObject& canvas = App::ScreenManager()->Object();
  _entryPopup = &Make<TowerOfFortuneEntryPopupWindow>("entryPopup", canvas);
  _button = &Make<TowerOfFortuneRightBarButton>("entryButton", canvas);
  _button->Setup(manager.Metadata()->entryCost);
  _button->SetCanShow(true);
  ui::Get<GarageRightPanel>()->InsertRightBarButton(_button.Get());
  auto* tutorial = App::Find<TutorialController>();
  if (tutorial) tutorial->SetupTowerOfFortuneButton(*_button);
  // After a run the entry popup is opened again, and this takes the place of the daily invitation.
  if (_showPlayPopup)
    _opening = Start(OpenEntryWhenFree());
  else if (!tutorial || !tutorial->HasTowerOfFortuneTutorial() ||
           App::GetTutorialsDate(
               TutorialType::TowerOfFortunePlay,
               std::to_underlying(TutorialStepEnum::TowerOfFortunePlayStep::Icon)))
    // A new player is invited once the tutorial has pointed at the button, even if he ignored it.
    App::Get<DailyPopups>().ShowLuckyDraw();
}

const SceneObject* TowerOfFortuneController::TemplateOf(std::string_view name) const {
  if (!_bundles) return nullptr;
  const auto& templates = App::TowerOfFortuneManager().TemplatesData();
  // The lookup needs a name from kTowerTemplates, because bundles are loaded only after each of
  // those was found. An asset that does not load gives null, just as missing bundles do.
  const auto loaded = _bundles->LoadAsset(templates.at(std::string(name)));
  return loaded ? &loaded->Root() : nullptr;
}

// From the event's own template, or else from the shipped layout.
template <class T>
T& TowerOfFortuneController::Make(std::string_view name, SceneObject& parent) {
  if (const SceneObject* original = TemplateOf(name)) {
    SceneObject& copy = Instantiate(*original, &parent);
    // A template without the expected component is logged and its copy destroyed, and the built-in
    // layout is used instead.
    if (T* made = copy.GetComponent<T>()) return *made;
    Log::Error("The tower's template {} is no {}", name, TypeName<T>());
    copy.Destroy();
  }
  return ui::Build<T>(&parent);
}

void TowerOfFortuneController::ShowPlayPopup() {
  // This takes the same path as a tap on the entry button. Without a button there is no tower to
  // enter, and the player is told so.
  if (_button)
    _button->OnClick();
  else
    App::TellThatTowerIsClosed();
}

void TowerOfFortuneController::OpenPlayWindow() {
  if (!App::ScreenManager()) return;
  // The window is made at the first run and reused for later ones until Clear drops it. Both
  // templates passed to Setup can be null.
  if (!_window) _window = &Make<TowerOfFortuneWindow>("mainWindow", App::ScreenManager()->Object());
  _window->Setup(TemplateOf("card"), TemplateOf("mapCell"));
  _window->Append();
  // From here on, the next Load opens the entry popup once the player is back in the garage.
  _showPlayPopup = true;
  if (_entryPopup) _entryPopup->Close();
}

Routine TowerOfFortuneController::OpenEntryWhenFree() {
  co_await WaitUntil([] {
    // The screen manager is looked up anew at each check, since it can be gone while this waits.
    const GameScreen::ScreenManager* screens = App::ScreenManager();
    return screens && screens->IsActiveScreen(Screens::GarageHome) && !screens->HasWindowSchedule();
  });
  // The flag is lowered only after the wait. If Clear stops the coroutine before that, the next
  // Load starts the wait again.
  _showPlayPopup = false;
  ShowPlayPopup();
}

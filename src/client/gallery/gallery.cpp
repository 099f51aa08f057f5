/*
 * Builds a small set of screens that show the UI's controls with fixed sample data. OpenGallery
 * installs the hooks, creates the screen manager with the home screen and queues two popups. From
 * there the home screen's buttons open the samples, append the filter, queue the popups again or
 * move the list. The bar with the back button is shared by both screens, and the hooks decide when
 * it shows the button.
 */
#include "client/gallery/gallery.h"

#include "client/gallery/gallery_windows.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup.h"
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"
#include "ui/tabs/tab_controller.h"
#include "ui/theme.h"
#include "ui/windows/description_popup.h"
#include "ui/windows/filter_popup.h"
#include "ui/wiring.h"

namespace Gallery {

REGISTER_COMPONENT(Bar);
REGISTER_COMPONENT(Row);
REGISTER_COMPONENT(Home);
REGISTER_COMPONENT(Samples);
REGISTER_COMPONENT(TankOffer);

namespace {

using GameScreen::WindowPriority;

const ui::ScreenKey kHomeScreen{"HomeScreen", ui::Windows<Home, Bar>(), {.firstLevel = true}};
const ui::ScreenKey kSamplesScreen{"SamplesScreen", ui::Windows<Samples, Bar>()};

GameScreen::ScreenManager& Menus() { return *GameScreen::ScreenManager::Instance(); }

// They come in the order of their priorities, not in this one.
void QueuePopups() {
  const auto rules = ui::Get<DescriptionPopup>();
  rules->SetDescriptionKeys({"gallery.rules", "gallery.rule1", "gallery.rule2", "gallery.rule3"});
  Menus().EnqueueWindow(rules, WindowPriority::Low);
  Menus().EnqueueWindow(ui::Get<TankOffer>(), WindowPriority::TankOffer);
}

void Tell(const LocalizationKey& key) {
  ui::Get<NotificationsController>()->AddNotification(
      key.GetLocalized(), ui::Theme::Icon("chest"), NotificationsController::MessageType::IconText);
}

struct Hooks final : ui::ScreenHooks {
  void CheckBackActive(UIScreen& screen) override {
    // An appended screen leaves the button as it is. Otherwise the first-level home screen hides
    // it and the samples screen shows it.
    if (!screen.IsAppended()) ui::Get<Bar>()->ShowBackButton(!screen.Options().firstLevel);
  }
};

}  // namespace

void Bar::Wire(Wiring& w) { w.Click(_backButton, &Bar::Back); }

void Bar::ShowBackButton(bool shown) { _backButton->SetActive(shown); }

// The index counts from 0, so index 0 shows place 1 and the first three get the trophy. The seven
// names repeat: index 7 is "Iron Badger" again. Scores fall by 127 a row, so index 9,999 still has
// 14,437.
void Row::Setup(int index) {
  static constexpr std::array kNames{"Iron Badger", "Стальной ёж", "铁甲先锋",  "صقر الصحراء",
                                     "Señor Oruga", "Rusty",       "Eisenfuchs"};
  _place->SetText(Format("{0:N0}", index + 1));
  _medal->SetSprite(ui::Theme::Icon(index < 3 ? "trophy" : "rank"));
  _name->SetText(kNames[index % kNames.size()]);
  _score->SetText(Format("{0:N0}", 1'284'310 - index * 127));
}

ListCell* Home::GetCellView(ListView& list, int dataIndex, int) {
  Row* row = list.GetCell(_row);
  row->Setup(dataIndex);
  return row;
}

void Home::Wire(Wiring& w) {
  w.Control("OpenSamples", [] { Menus().ShowScreen(kSamplesScreen); });
  w.Control("OpenFilter", [] { Menus().AppendWindow(ui::Get<FilterPopup>()); });
  w.Control("QueuePopups", [] { QueuePopups(); });
  // Goes to the top from anywhere below it, and from the top to index 9,999.
  w.Control("Jump",
            [this] { _list->JumpTo(_list->FirstVisible() > 0 ? 0 : 9'999, {.time = 1.5f}); });
}

void Home::OnStart() { _list->SetSource(this); }

void Samples::OnStart() {
  _tabs->RegisterCallbacks();
  for (const std::string& name : _iconNames) {
    Image& icon = Instantiate(_icon, _icons.Get());
    icon.SetSprite(ui::Theme::Icon(name));
    // Switching on each copy lets the template itself stay inactive in the layout.
    icon.SetActive(true);
  }
}

void TankOffer::Wire(Wiring& w) {
  w.Click(_laterButton, &TankOffer::Back);
  // The callback only adds a notification; it charges nothing and grants no tank.
  w.Click(_buyButton,
          [] { PopUp::PurchaseConfirmationPop(12'500, [] { Tell("common.bought"); }); });
}

void TankOffer::Show() {
  // The sample values are written again at each showing, after the base class has done its part.
  Window::Show();
  _title->SetText(LocalizationKey("gallery.offer").GetLocalized());
  _description->SetText(LocalizationKey("gallery.offerText").GetLocalized());
  _tier->SetText("IV");
  _timeLeft->SetText("23:59:10");
  _price->SetText("12,500");
  _progress->SetValue(0.65f);
}

}  // namespace Gallery

void OpenGallery(World& world) {
  world.Provide<ui::ScreenHooks>(std::make_shared<Gallery::Hooks>());
  world.Create("Gallery").AddComponent<GameScreen::ScreenManager>(Gallery::kHomeScreen);
  // This must come last, because Menus() dereferences the instance of the screen manager.
  Gallery::QueuePopups();
}

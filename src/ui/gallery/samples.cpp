/*
 * Puts the kit's widgets on show in chosen states. OnStart connects the tabs, fills the widgets
 * with fixed values, and then copies an icon template once for each name found in the icon folder,
 * so a new icon file appears without a change here. Two controls on the page clear the hand and
 * the red dot again.
 */
#include "engine/canvas/graphics/image.h"
#include "engine/storage/files.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/build.h"
#include "ui/gallery/gallery_windows.h"
#include "ui/gallery/sample_data.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace Gallery {
namespace {

// The set sorts the names and keeps one of two files that differ only in their extension.
std::set<std::string> IconNames() {
  std::set<std::string> names;
  // With an error code, a missing folder gives an empty range instead of an exception, and the
  // page then shows no icons.
  std::error_code noFolder;
  for (const auto& file :
       std::filesystem::directory_iterator(Service<Folders>().assets / "ui/icons", noFolder))
    names.insert(file.path().stem());
  return names;
}

}  // namespace

REGISTER_COMPONENT(Samples);

void Samples::Defaults() {
  // ShowWidgets uses fixed indexes, up to 4 for the prices and 5 for the tiles, so these sizes
  // must grow with it.
  _prices.resize(5);
  _tiles.resize(6);
}

void Samples::Wire(Wiring& w) {
  w.Control("Clan", [this] { _hand->Hide(); });
  w.Control("Missions", [this] { _dot->ShowCount(0); });
}

void Samples::OnStart() {
  _tabs->RegisterCallbacks();
  ShowWidgets();
  for (const std::string& name : IconNames()) {
    // The copy goes under the template's own parent, beside the copies before it.
    Image& icon = Instantiate(_icon, _icon->Object().Parent());
    icon.SetSprite(ui::Theme::Icon(name));
    // The copy is switched on explicitly, so the template itself can stay hidden.
    icon.SetActive(true);
  }
}

void Samples::ShowWidgets() {
  using enum ui::Rarity;
  using enum ui::RewardState;
  _prices[0]->Show({Currency::Soft, 8'400, 12'000});
  _prices[1]->Show({.currency = Currency::Hard, .amount = 90, .vip = true});
  _prices[2]->Show({.currency = Currency::TankShred,
                    .amount = 40,
                    .secondCurrency = Currency::Hard,
                    .secondAmount = 150});
  _prices[3]->Show({.currency = Currency::PointCurrency, .amount = 700, .affordable = false});
  _prices[4]->Show({.money = "$4.99"});

  _tiles[0]->Show({"sprites/packs/coins1", 900, Common, Claimed});
  _tiles[1]->Show({"sprites/packs/energy", 10, Uncommon, Ready});
  _tiles[2]->Show({"sprites/tokens/raffleTicket", 3, Rare});
  _tiles[3]->Show({.picture = "sprites/packs/vip", .rarity = Epic, .text = "1–3"});
  _tiles[4]->Show({"sprites/medals/champion", 1, Legendary});
  _tiles[5]->Show({"sprites/tanks/cinder", 1, Mythic, Locked});

  _statuses[0]->ShowWaiting();
  _statuses[1]->ShowEmpty();
  _statuses[2]->ShowFailed();
  _dot->ShowCount(12);
  _meter->Show(7, 10);
  _timer->Show(TimeSpan::FromMinutes(95));
  // The part named "Clan" must exist, since the result is dereferenced at once. Pressing that same
  // control hides the hand.
  _hand->PointAt(RectOf(*ui::FindPart(Object(), "Clan")), Words("tapHere"));
}

}  // namespace Gallery

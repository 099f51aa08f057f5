// What holds for every shipped card: on a server, on its client, and offline.
#include "battle/scene/item.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/renderer.h"
#include "support/battle/card_test.h"

namespace {

using Side = CardTest::Side;
using Check = bool (*)(const Side&);

// Marks a card that doesn't end by itself. ActsAndEnds watches it for 5 seconds, expects it to be
// still there and finishes it by hand.
constexpr float kEndless = -1;
// All three tanks start with this share of their energy.
constexpr float kWorn = 0.8f;

// Whether the card is gone within 0.1 seconds of its caster's death or runs on to its own end.
enum class AtDeath { Ends, GoesOn };

// One card and what is expected of it. The seconds count from the cast to the end, with a
// tolerance of 0.15. A check left null counts as met from the start.
struct Row {
  const char* card;
  float seconds;
  AtDeath atDeath;
  // Each comes true at some time: where the card is decided, and where it is shown.
  Check acts = nullptr, shows = nullptr;
};

// GoogleTest also builds the test names from this text, so each card needs a row of its own and a
// name of letters, digits and underscores.
void PrintTo(const Row& row, std::ostream* out) { *out << row.card; }

// Tank is a pointer to a member of Side, so one function serves the player and the ally. The
// margin of 0.02 keeps the rounding to whole energy points from passing as a repair.
template <auto Tank>
bool Mended(const Side& side) {
  return (side.*Tank)->EnergyRatio() > kWorn + 0.02f;
}
bool EnemyHurt(const Side& s) { return s.enemy->EnergyRatio() < kWorn - 0.02f; }
bool Marked(const Side& s) { return s.display->marks == 1; }
bool Faster(const Side& s) { return s.player->MovementModifier.Current() > 0; }
bool Shielded(const Side& s) {
  return s.player->IsShielded && s.player->ArmorModifier.Current() > 0;
}
bool Dodging(const Side& s) { return s.player->DodgeModifier.Current() == 40; }
bool Cloaked(const Side& s) { return s.player->InCloak; }
bool OffRadar(const Side& s) { return s.player->IsAntiRadar && s.player->AntiRadarActiveNum == 1; }
bool Confused(const Side& s) {
  return s.enemy->OppositeDirection() && !s.ally->OppositeDirection();
}
// The point is the place that Cast picks for Teleport, and a landing within 3 units of it will do.
bool Moved(const Side& s) { return glm::distance(s.player->Position(), {0, 0, -20}) < 3; }
bool Dropped(const Side& s) { return s.world->FindFirst<Item>(); }
bool Loaded(const Side& s) {
  return s.player->MaxShells() == 2 && s.player->AmmoutUiShowShells() == 2;
}
template <auto Tank>
bool Stronger(const Side& s) {
  return (s.*Tank)->PowerUpAttributeModifiers.Current().BaseDamage() != ScaleBias::One;
}

using enum AtDeath;
const Row kRows[] = {
    {"Repair", 3, GoesOn, Mended<&Side::player>},
    {"TeamRepair", 3, GoesOn, Mended<&Side::ally>},
    {"Overhaul", kEndless, Ends, [](auto& s) { return s.player->SecondEnergy > 0; }},
    {"Shield", 8, Ends, Shielded},
    {"RespawnShield", 4, Ends, Shielded},
    {"RevengeShield", 6, Ends, Shielded, Faster},
    {"Thorns", 10, GoesOn},
    {"Nitro", 6, Ends, Faster, Faster},
    {"Overcharge", 10, Ends, Stronger<&Side::player>},
    {"Mist", 10, Ends, Dodging, Dodging},
    {"Magazine", kEndless, Ends, Loaded, Loaded},
    {"Teleport", 2.8f, Ends, Moved, Moved},
    {"Jammer", 15, Ends, OffRadar, OffRadar},
    {"Cloak", 8, Ends, Cloaked, Cloaked},
    {"XRay", 12, Ends, nullptr,
     [](auto& s) { return s.enemy->TankVisual().VisualMode() == TankVisualMode::XRay; }},
    {"Radar", 15, GoesOn, nullptr, [](auto& s) { return s.player->UAV() == 1; }},
    {"Pulse", 20, GoesOn, nullptr, [](auto& s) { return s.player->EMP() == 1; }},
    {"Minesweeper", 20, Ends},
    {"Magnet", 20, Ends},
    {"SupplyDrop", 3, GoesOn, Dropped, Dropped},
    {"Blades", 10, Ends, EnemyHurt},
    {"WarZone", 15, GoesOn, Stronger<&Side::ally>, Marked},
    {"AmmoDepot", 15, GoesOn,
     [](auto& s) {
       return s.ally->PowerUpAttributeModifiers.Current().RoundsPerMinute() != ScaleBias::One;
     },
     Marked},
    {"Workshop", 10, GoesOn, Mended<&Side::ally>, Marked},
    {"Bastion", 12, GoesOn, [](auto& s) { return s.ally->ArmorModifier.Current() == 0.5f; },
     [](auto& s) { return s.ally->ShieldTankController && !s.enemy->ShieldTankController; }},
    {"Mine", 1, GoesOn, EnemyHurt},
    {"Airstrike", 8, GoesOn, EnemyHurt},
    {"Vertigo", 16, GoesOn, Confused, Confused},
    {"Sentry", 18, GoesOn, EnemyHurt, Marked},
    {"Gunship", 18, GoesOn, EnemyHurt, Marked},
    {"Escort", 15, GoesOn, EnemyHurt},  // The drone arrives first.
    {"Seeker", 0.8f, GoesOn, EnemyHurt, Marked},
    {"Barrage", 5, GoesOn, EnemyHurt},
    {"SelfDestruct", 5, GoesOn, [](auto& s) { return s.enemy->IsDead() && s.player->IsDead(); }},
};

// All that a card may touch on the tanks.
std::string Traces(const Side& side) {
  // Taken before the first cast and compared after each end. A new kind of effect on a tank has to
  // be added here, or its remains would go unnoticed.
  std::string traces;
  for (const Ref<TankController>& t : {side.player, side.ally, side.enemy}) {
    traces += fmt::format(
        "stacks {} {} {} {} {}, marks {} {} {} {} {}, counters {} {} {} {} {} {} {}, look {} {}, "
        "listeners ",
        t->ArmorModifier.Count(), t->MovementModifier.Count(), t->DodgeModifier.Count(),
        t->Hallucinogenic.Count(), t->PowerUpAttributeModifiers.Count(), t->IsShielded, t->InCloak,
        t->IsAntiRadar, bool(t->ShieldTankController), t->MaxShells(), t->AntiRadarActiveNum,
        t->UAV(), t->EMP(), t->SecondEnergy, t->SecondMaxEnergy, t->AmmoutUiShowShells(),
        t->PregressUiShowShells(),
        t->TankVisual().VisualMode() == TankVisualMode::XRay ||
            t->TankVisual().VisualMode() == TankVisualMode::Cloak,
        t->TankBody().LocalScale().x);
    // Shows whether anyone listens, not how many do, so a handler that a card forgets to unbind
    // turns a 0 into a 1.
    for (const EventBase* event : std::initializer_list<const EventBase*>{
             &t->EventShotReceived, &t->EventSubWeaponShotReceived, &t->EventMissedHitForItem,
             &t->EventShotReceivedDetailDiretor, &t->FirstEventPostHitInterceptor, &t->EventRespawn,
             &t->EventHitReceived, &t->TankBodyDestroyAction, &t->Fired()})
      traces += event->HasHandlers() ? '1' : '0';
    traces += '\n';
  }
  return traces;
}

// Loot lives by its own rules; the voices and the camera's target are kept for their next use.
std::set<std::string> Objects(const World& world) {
  // Objects are known by their paths, and several with the same path count once. The walk covers
  // active objects; its comma expression ignores the result of the insertion and returns true to
  // go on.
  std::set<std::string> paths;
  for (SceneObject* root : world.Roots()) {
    if (root->GetComponent<Item>() || root->name == "Voices" || root->name == "CameraTarget")
      continue;
    root->Walk(Search::Active, [&](SceneObject& each) { return paths.insert(each.Path()), true; });
  }
  return paths;
}

std::vector<std::string> NewObjects(const World& world, const std::set<std::string>& before) {
  std::vector<std::string> added;
  // set_difference needs both ranges sorted, which the sets provide. Objects that have vanished
  // are not reported.
  std::ranges::set_difference(Objects(world), before, std::back_inserter(added));
  return added;
}

template <class T>
bool AnyNew(const World& world, const std::vector<T*>& before, auto counts) {
  return std::ranges::any_of(world.FindAll<T>(), [&](T* each) {
    return !std::ranges::count(before, each) && counts(*each);
  });
}

class EveryCardTest : public CardTest, public testing::WithParamInterface<Row> {
 protected:
  bool Is(std::string_view card) const { return row.card == card; }
  // The player feels only an enemy's pulse.
  TankController& Caster() { return Is("Pulse") ? *decides.enemy : *decides.player; }

  // Mine and Teleport get a place that suits their checks: the mine close enough to the enemy to
  // go off at once, the teleport far from where the player starts.
  void Cast() {
    std::optional<Vector3> place;
    if (Is("Mine")) place = decides.enemy->Position() - 2.5f * kRight;
    if (Is("Teleport")) place = Vector3(0, 0, -20);
    card = &Play(row.card, &Caster(), place);
    // Each ending should raise both events, the second with this card's id, so the count reaches
    // 2. It restarts here because every test casts twice.
    events = 0;
    card->EventDestroyed.Bind(&hud, [this] { ++events; });
    card->EventControllerDestroyed.Bind(
        &hud, [this](UniqueId id) { events += id == IdOf(Get<PowerUpCardData>(row.card)); });
  }

  void ActsAndEnds() {
    // Below full energy a repair can show as well as damage. From 80 percent, Mended needs more
    // than 82 and EnemyHurt less than 78.
    for (const auto& tank : {decides.player, decides.ally, decides.enemy})
      tank->SetEnergy(RoundToInt(kWorn * static_cast<float>(tank->MaxEnergy())));
    Run(0.5f);
    const auto renderers = shows.world->FindAll<Renderer>();
    auto sources = shows.world->FindAll<AudioSource>();
    // Only sources that are playing now are left out of the search later. One that exists but is
    // silent counts as new when the card makes it play.
    std::erase_if(sources, std::not_fn(&AudioSource::IsPlaying));
    bool acted = !row.acts, shown = !row.shows, seen = false, heard = false, linked = false;

    Cast();
    const float lasted = SecondsUntil(
        [&] {
          // Each flag stays set once its check has been true, since many effects are over before
          // the card is. The client's side may also follow later than the server's.
          acted = acted || row.acts(decides);
          shown = shown || row.shows(shows);
          seen = seen || AnyNew(*shows.world, renderers, std::mem_fn(&Renderer::Enabled));
          heard = heard || AnyNew(*shows.world, sources, std::mem_fn(&AudioSource::IsPlaying));
          linked = linked || shows.display->button;
          return !card;
        },
        row.seconds == kEndless ? 5 : 25);

    EXPECT_TRUE(acted);
    EXPECT_TRUE(shown);
    EXPECT_TRUE(seen);
    EXPECT_TRUE(heard);
    // The tank links a card that it plays offline itself.
    EXPECT_EQ(linked, !session.OfflineMode());
    if (row.seconds == kEndless) {
      // Fatal, because the next step uses the card.
      ASSERT_TRUE(card);
      card->Finish();
    } else {
      // With a client, the Nitro card stays one second beyond its 6, so 7 are expected there and 6
      // offline.
      const float afterglow = Is("Nitro") && !session.OfflineMode() ? 1 : 0;
      EXPECT_NEAR(lasted, row.seconds + afterglow, 0.15f);
    }
    ExpectNoTrace();
  }

  void MeetsTheCastersDeath() {
    Cast();
    Run(0.3f);
    // A hit as large as the caster's remaining energy kills him. Under Pulse the enemy is the
    // caster and so is killed by his own hit.
    Hit hit(Caster().Energy(), *decides.enemy);
    Caster().ApplyHit(hit);
    Run(0.1f);
    EXPECT_EQ(!card, row.atDeath == Ends);
    // A card that goes on after the death must still come to its end by itself.
    EXPECT_LT(SecondsUntil([&] { return !card; }), 25);
    ExpectNoTrace();
  }

  // The dead come back first, and lose their shields.
  void ExpectNoTrace() {
    const auto alive = [&] { return std::ranges::all_of(Tanks(), &TankController::IsAlive); };
    // Waiting for the respawn comes first: a wreck's state would differ from the traces taken at
    // the start.
    SecondsUntil(alive);
    for (TankController* tank : Tanks()) tank->FullRecover();
    Run(0.5f);
    const auto clean = [&](const World& each, const auto& before) {
      return !each.FindFirst<PowerUpControllerBase>() && NewObjects(each, before).empty();
    };
    // Effects may fade for a while after the card has gone, so they get up to 15 seconds. The loop
    // only waits; the checks below repeat the comparison one by one, so that a failure names what
    // was left.
    for (int second = 0; second < 15; ++second) {
      if (clean(world, objects[0]) && clean(*shows.world, objects[1]) && Traces(shows) == traces[1])
        break;
      Run(1);
    }
    // The end of these two says nothing, so that it doesn't shorten their cool-down.
    EXPECT_EQ(events, Is("Mist") || Is("Magnet") ? 0 : 2);
    EXPECT_EQ(Traces(decides), traces[0]);
    EXPECT_EQ(Traces(shows), traces[1]);
    EXPECT_THAT(NewObjects(world, objects[0]), testing::IsEmpty());
    EXPECT_THAT(NewObjects(*shows.world, objects[1]), testing::IsEmpty());
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
  }

  void KeepsTheContract() {
    // The state before the first cast is the measure for both endings, so anything that the first
    // leaves behind would fail the second as well.
    traces = {Traces(decides), Traces(shows)};
    objects = {Objects(world), Objects(*shows.world)};
    // A fatal failure inside a helper returns from that helper alone. This stops the test too,
    // before the second cast.
    ASSERT_NO_FATAL_FAILURE(ActsAndEnds());
    SCOPED_TRACE("with the caster's death");
    MeetsTheCastersDeath();
  }

  const Row& row = GetParam();
  Ref<PowerUpControllerBase> card;
  int events = 0;
  std::array<std::string, 2> traces;
  std::array<std::set<std::string>, 2> objects;
};

TEST_P(EveryCardTest, OnAServerAndItsClient) {
  OpenRoom();
  KeepsTheContract();
}

TEST_P(EveryCardTest, Offline) {
  OpenOffline();
  // The same contract in a single offline game, where the only differences allowed are the link to
  // the button and the afterglow of Nitro.
  KeepsTheContract();
}

INSTANTIATE_TEST_SUITE_P(Shipped, EveryCardTest, testing::ValuesIn(kRows),
                         testing::PrintToStringParamName());

TEST_F(ShippedContentTest, TheTableHoldsEveryCard) {
  // Goes from the shipped cards to the table, so a card added to the content without a row in
  // kRows fails here by name.
  for (const DefinitionAsset* card : catalogue.AllOf("PowerUpCardData")) {
    EXPECT_TRUE(std::ranges::any_of(kRows, [&](auto& row) {
      return card->AssetName() == row.card;
    })) << card->AssetName();
  }
}

}  // namespace

/*
 * Derives a fixed set of players from a table of names and builds the record of any of them on
 * request. The ids come from the names and the random seed from the id, so the draws need not be
 * stored to come out the same again. The place in the table decides the number of battles, from
 * which `WriteCareer` makes the rest of the career.
 */
#include "local_server/players/made_up_players.h"

#include "data/catalogue.h"
#include "data/progress/flag_data.h"
#include "engine/math/random.h"
#include "local_server/features/clans/made_up_clans.h"
#include "local_server/players/career.h"
#include "local_server/players/new_player.h"

namespace LocalServer {
namespace {

// The order is that of experience, so moving a name changes that player's career. A changed
// spelling makes a different id, and two equal names would share one.
constexpr const char* kMadeUpNames[] = {
    "Pebble",    "AshCan",      "Mortimer",   "tinfoil",     "Bramble7",     "Oddball",
    "LadyTread", "Kazimir",     "SoupDragon", "Noodle",      "Wrenna",       "BlindSpot",
    "Ferro",     "mudlover",    "Quill",      "CaptainSlow", "Ilka",         "Dozer88",
    "Parsnip",   "HotBarrel",   "Tomasz",     "GreyHeron",   "Biscuit",      "xX_Ram_Xx",
    "Odalys",    "Shrapnel",    "TeaBreak",   "Yusuf_K",     "Magpie",       "LowGear",
    "Henrike",   "Bolt_On",     "SleepyBear", "Radomir",     "Cinders",      "TwoLeftTracks",
    "Anouk",     "Scrapper",    "DieselDuck", "Matteo99",    "Thornback",    "NoBrakes",
    "Sunniva",   "OldGoat",     "Ratchet",    "Keiko",       "StoneCrab",    "LastShell",
    "Bartek",    "Foxglove",    "IronKettle", "Nadira",      "Whistler",     "DentedCan",
    "Joaquim",   "RedThistle",  "Sandbag",    "Liesel",      "Overheat",     "Wolfram",
    "Tariq",     "SnowPlough",  "Hedgehog",   "Ingrith",     "CoalDust",     "SideScrape",
    "Emeka",     "BlueJackal",  "Tinderbox",  "Zofia",       "LongShot",     "Gravedigger",
    "Anselm",    "NightFerry",  "Caltrop",    "Priya",       "SteelMagnet",  "Backfire",
    "Leopold",   "Wildfennel",  "Ironside5",  "Marisol",     "DeadReckon",   "Bulwark",
    "Hakon",     "SaltMiner",   "Viper_Nest", "Oksana",      "ColdForge",    "Trebuchet",
    "Dmitri_V",  "StormPetrel", "Lockjaw",    "Amara",       "BlackPowder",  "Sledge",
    "Ruadh",     "SilentRun",   "Basalt",     "Yevgenia",    "HammerFall",   "Tungsten",
    "Casimira",  "GhostTrack",  "Warthog",    "Osric",       "FinalWord",    "Obsidian",
    "Valeska",   "IronWinter",  "Juggler",    "Takumi",      "Kingfisher",   "Avalanche",
    "Seraphine", "OneShotOtto", "Monsoon",    "Aurelio",     "GrandDuchess", "OldThunder"};

// Beginners are the most, as on any server.
int BattlesOfMadeUp(int index) { return 4 + index + index * index / 28; }

}  // namespace

std::span<const MadeUpPlayer> MadeUpPlayers() {
  // The list is built at the first call and lives until the program ends, so the spans handed out
  // stay valid.
  static const std::vector<MadeUpPlayer> kPlayers = [] {
    std::vector<MadeUpPlayer> players;
    for (const char* name : kMadeUpNames) {
      // An id made from a name depends only on the namespace and the name. The public id takes the
      // player's own id as its namespace, so it too is the same in every run.
      const UniqueId id = UniqueId::GenerateName(UniqueId::NamespaceX500, name);
      players.push_back({id, UniqueId::GenerateName(id, "public")});
    }
    return players;
  }();
  return kPlayers;
}

bool IsMadeUp(UniqueId player) {
  return std::ranges::count(MadeUpPlayers(), player, &MadeUpPlayer::id) > 0;
}

float ExperienceOf(UniqueId madeUp) {
  // The id must be that of a made-up player, or the result would be above 1. The divisor is the
  // last index, 119, so index 60 gives about 0.504 and the last player exactly 1.
  const auto found = std::ranges::find(MadeUpPlayers(), madeUp, &MadeUpPlayer::id);
  return static_cast<float>(found - MadeUpPlayers().begin()) /
         static_cast<float>(MadeUpPlayers().size() - 1);
}

Json MadeUpRecord(UniqueId player) {
  // `player` must be a made-up one, since `found` supplies his public id and the index selects his
  // name.
  const auto found = std::ranges::find(MadeUpPlayers(), player, &MadeUpPlayer::id);
  const int index = static_cast<int>(found - MadeUpPlayers().begin());
  const Catalogue& catalogue = Catalogue::Current();
  // The flag is drawn first, then the skill, then whatever `WriteCareer` draws. A new draw in
  // between would change all that follow it.
  Random random(player.GetHashCode());

  Json record = NewPlayerRecord(player, found->publicId);
  record.Set("name", kMadeUpNames[index]);
  if (catalogue.flags.Count() > 0)
    record.Set("countryFlagId", IdOf(catalogue.flags[random.Range(0, catalogue.flags.Count())]));
  // Index 0 has 4 battles, index 60 has 4 + 60 + 128 = 192, and index 119 has 4 + 119 + 505 = 628.
  // The skill varies by a quarter either way, so neighbours in the table differ in more than their
  // battles.
  WriteCareer(record, BattlesOfMadeUp(index), random.Range(0.75f, 1.25f), random);
  EnterHomeClan(record, index);
  return record;
}

}  // namespace LocalServer

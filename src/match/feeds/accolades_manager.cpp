/*
 * Queues announcements and shows them as banners, one after another. ShowAccolade and ShowFlagNews
 * only add to the queue; OnFrame takes the front entry once the last banner has switched itself
 * off, and Present fills the next one and starts it. The banner of a kind is kept in the layout's
 * list and used again. The score banners run beside the queue as coroutines and don't hold it up.
 */
#include "match/feeds/accolades_manager.h"

#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "match/feeds/kill_accolade.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AccoladesManager);

namespace {

using enum KillAccolades;

bool ShowsScore(KillAccolades kind) {
  return kind == Score || kind == DiamondPickUp || kind == CoinPickUp || kind == GasPickUp;
}

// Relies on the order of the enum: a value inserted before MultiKill gets the sound too.
bool HasKillSound(KillAccolades kind) {
  return kind <= MultiKill || kind == FirstKill || kind == OneKill;
}

}  // namespace

void AccoladesManager::Wire(Wiring& w) { w.StartsHidden(_score, _assistScore); }

void AccoladesManager::ShowAccolade(KillAccolades accolade, int score, std::string_view message,
                                    int kills) {
  if (!Enabled() || (ShowsScore(accolade) && score < 1)) return;
  _toShow.push_back({accolade, score, std::string(message), kills, {}});
}

void AccoladesManager::ShowFlagNews(KillAccolades accolade, std::string_view message,
                                    bool ownFlag) {
  if (!Enabled()) return;
  // ShowAccolade leaves ownFlag empty, and an empty optional equals neither true nor false, so its
  // entries stay in the queue.
  std::erase_if(_toShow, [&](const ShowAccoladeMessage& waiting) {
    return waiting.ownFlag == ownFlag && waiting.accolade != FlagCaptured;
  });
  _toShow.push_back({accolade, 0, std::string(message), 0, ownFlag});
}

KillAccolade* AccoladesManager::Showing() const {
  return _showing && _showing->ActiveSelf() ? _showing.Get() : nullptr;
}

void AccoladesManager::OnFrame() {
  if (_toShow.empty() || Showing()) return;
  // Present gets a reference into the queue, so the entry may be removed only afterwards. It is
  // removed even if its kind has no banner, which keeps it from blocking the rest.
  Present(_toShow.front());
  _toShow.pop_front();
}

void AccoladesManager::Present(const ShowAccoladeMessage& next) {
  _showing = BannerOf(next.accolade);
  if (!_showing) return;
  _showing->SetText(ShowsScore(next.accolade)      ? std::to_string(next.score)
                    : next.accolade == DynamicKill ? std::to_string(next.kills)
                                                   : next.message);
  if (HasKillSound(next.accolade)) KillStart.Raise();
  _showing->SetActive(true);
  if (next.score <= 0) return;
  // The coroutine takes its values as copies, since `next` leaves the queue while the score still
  // waits for its delay.
  if (next.message == "killScore") Start(ShowScore(_score, next.score, timeScoreLate));
  if (next.message == "assistScore") Start(ShowScore(_assistScore, next.score, 0));
}

KillAccolade* AccoladesManager::BannerOf(KillAccolades accolade) {
  const auto entry = std::ranges::find(_accoladesList, accolade, &KillAcoladesKeyValue::accolade);
  if (entry == _accoladesList.end()) return nullptr;
  if (!entry->toShow) {
    // Indexed by BannerStyle, so the order must stay Medal, Notice, Hint.
    const Ref<KillAccolade> templates[] = {_medal, _notice, _hint};
    entry->toShow = &Instantiate(templates[std::to_underlying(entry->style)], &Object());
    entry->toShow->Dress(entry->key, entry->icon, entry->color);
  }
  return entry->toShow.Get();
}

Routine AccoladesManager::ShowScore(Ref<KillAccolade> banner, int score, float delay) {
  if (delay > 0) co_await Seconds{delay};
  banner->SetActive(false);  // Restarts its animation.
  banner->Dress("accolade.points", ui::Theme::Icon("star"), ui::Theme::kGold);
  banner->SetText(std::to_string(score));
  banner->SetActive(true);
}

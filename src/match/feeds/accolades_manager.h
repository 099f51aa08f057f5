#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "battle/accolades.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "ui/widget.h"

class KillAccolade;
class KillAccoladeWithoutFade;

// Shows the player's achievements, one banner at a time and in the order of their coming. The
// layout says how each kind looks; its banner is made when it is first needed.
class AccoladesManager final : public ui::Widget {
 public:
  using KillAccolades = ::KillAccolades;

  // Raised when a banner that celebrates a kill appears.
  Event<> KillStart;

  // The messages "killScore" and "assistScore" let the score follow. Ignored while disabled.
  void ShowAccolade(KillAccolades accolade, int score, std::string_view message, int kills);
  // Replaces older news of the same flag that are still queued, except the news that it was
  // captured.
  void ShowFlagNews(KillAccolades accolade, std::string_view message, bool ownFlag);
  // Null while no banner is shown.
  KillAccolade* Showing() const;

 private:
  enum class BannerStyle { Medal, Notice, Hint };
  struct KillAcoladesKeyValue {
    KillAccolades accolade{};
    BannerStyle style{};
    std::string key;  // If empty, the message is shown as it is.
    Asset<Sprite> icon;
    Color color;
    Ref<KillAccolade> toShow;
    FIELDS(accolade, style, key, icon, color)
  };
  struct ShowAccoladeMessage {
    KillAccolades accolade;
    int score;
    std::string message;
    int kills;
    std::optional<bool> ownFlag;  // Set only for news of a flag.
  };

  void Wire(Wiring& w) override;
  void OnFrame() override;
  void Present(const ShowAccoladeMessage& next);
  KillAccolade* BannerOf(KillAccolades accolade);
  Routine ShowScore(Ref<KillAccolade> banner, int score, float delay);

  std::deque<ShowAccoladeMessage> _toShow;
  Ref<KillAccolade> _showing;

  std::vector<KillAcoladesKeyValue> _accoladesList;
  Template<KillAccolade> _medal, _notice;
  Template<KillAccoladeWithoutFade> _hint;
  Ref<KillAccolade> _score, _assistScore;
  float timeScoreLate = 0.5f;
  FIELDS(_accoladesList, _medal, _notice, _hint, _score, _assistScore, timeScoreLate)
};

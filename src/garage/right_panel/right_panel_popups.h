// The popups whose gates the right panel keeps. The feature that owns a window names it from a file
// of its own, by a function that fills the window and returns it, or returns nothing to skip it:
//   RIGHT_PANEL_POPUP(ChampionshipTip, FilledChampionshipTip);
#pragma once

#include <functional>
#include <map>

#include "core/fwd.h"
#include "engine/world/ref.h"

#define RIGHT_PANEL_POPUP(popup, function)                \
  [[maybe_unused]] static const bool kPanelPopup##popup = \
      ::RightPanelPopups::Declare(::RightPanelPopup::popup, function)

enum class RightPanelPopup {
  Announcement,
  ChampionshipTip,
  BountyWarTip,
  IntegralWarTip,
  SocialStoreTip
};

// A service, which starts with the declared popups.
struct RightPanelPopups {
  using Table = std::map<RightPanelPopup, std::function<AnyRef()>>;

  // The names of the gates that close until tomorrow if the player ticks a tip's check box.
  static constexpr std::string_view kChampionshipGate = "ChampionshipTipPop";
  static constexpr std::string_view kBountyWarGate = "BountyWarTipPop";
  static constexpr std::string_view kIntegralWarGate = "IntegralWarTipPopup";

  static bool Declare(RightPanelPopup popup, AnyRef (*window)());
  static Table& Declared();

  Table windows = Declared();
};

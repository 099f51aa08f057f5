#pragma once

#include "match/search/event_join_match_window.h"

// The wait for a battle of the points war.
class IntegralWarJoinMatchWindow final : public EventJoinMatchWindow {
 public:
  void DownloadNeeded() override;
  void DownloadFinished() override;

 private:
  std::string Tip() const override;
};

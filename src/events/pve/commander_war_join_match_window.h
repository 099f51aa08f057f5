/*
 * Adapts the shared waiting window for event matches to a stage's battle, with its own Show, tip
 * and downloaded key.
 */
#pragma once

#include "match/search/event_join_match_window.h"

// The wait for a stage's battle.
class CommanderWarJoinMatchWindow final : public EventJoinMatchWindow {
 public:
  void Show() override;

 private:
  std::string Tip() const override;
  const char* DownloadedKey() const override { return "campaign.downloaded"; }

  Ref<Text> _stageText;
  Ref<Image> _commander;
  FIELDS_AND(EventJoinMatchWindow, _stageText, _commander)
};

#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/fields/fields.h"
#include "engine/world/ref.h"

// The word filter: whoever sends a text into the chat passes it through here first.
class ChatBlackList final : public Tracked {
 public:
  // The section "ChatBlackList" of the remote configuration.
  struct Config {
    static const Config& Default();

    bool Enabled = false;  // The filter always works.
    std::vector<std::string> Words = DefaultWords();
    FIELDS(Enabled, Words)

   private:
    static std::vector<std::string> DefaultWords();
  };

  ChatBlackList();

  // Replaces each listed word by "***", with its punctuation, and puts a blank after every word.
  std::string Filter(std::string_view text);
  void RebuildSet() { _rebuildSet = true; }
  static Config GetConfig();

 private:
  std::set<std::string> _wordsSet;
  bool _rebuildSet = true;
};

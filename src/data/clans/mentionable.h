#pragma once

#include <string>

#include "core/types/unique_id.h"

// Somebody whose name can stand behind an "@" in a chat message.
struct Mentionable {
  virtual ~Mentionable() = default;
  virtual UniqueId PublicId() const = 0;
  virtual const std::string& Name() const = 0;
};

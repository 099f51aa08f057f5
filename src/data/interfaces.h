// What definitions and items can be asked, whatever their kind. Callers test for these at run time.
#pragma once

#include <string>

#include "core/definitions/def.h"
#include "core/types/uniquely_identified.h"
#include "data/fwd.h"
#include "engine/storage/asset.h"
#include "engine/time/date_time.h"
#include "platform/localization/localization_key.h"

// For the texts that a definition may leave out.
inline std::string TextOrEmpty(const LocalizationKey& key) { return key ? key.GetLocalized() : ""; }

// The internal name, for logs and the store's item names.
struct INamed {
  virtual ~INamed() = default;
  virtual std::string Name() const = 0;
};

struct ITitled {
  virtual ~ITitled() = default;
  virtual std::string Title() const = 0;
};

struct IDescripted {
  virtual ~IDescripted() = default;
  virtual std::string Description() const = 0;
};

struct IThumbnail {
  virtual ~IThumbnail() = default;
  virtual Asset<Sprite> Thumbnail() const = 0;
};

// Also named `RankData::IUnlockable`. The rank is null if none is needed.
struct IRankUnlockable {
  virtual ~IRankUnlockable() = default;
  virtual Def<RankData> UnlockedRank() const = 0;
};

// `PlayerLevelData::IUnlockable`.
struct ILevelUnlockable {
  virtual ~ILevelUnlockable() = default;
  virtual Def<PlayerLevelData> UnlockedLevel() const = 0;
};

// Marks a definition, or a record inside one, whose values the server's configuration may replace.
struct IOverridable {
  virtual ~IOverridable() = default;
};

// A timed item.
struct IExpirable {
  virtual ~IExpirable() = default;
  virtual DateTime ExpireTime() const = 0;
  virtual void SetExpireTime(DateTime time) = 0;
  virtual TimeSpan Duration() const = 0;
};

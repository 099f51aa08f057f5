/*
 * Finds the pictures of flags and ranks in the catalogue by id, and reads the number of a rank
 * from the file name of its picture.
 */
#include "social/chat/sender_look.h"

#include "app/catalogue.h"
#include "core/text/plain_texts.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"

namespace {

template <class List>
auto FindOrFirst(const List& list, UniqueId id) {
  const auto found = list.Get(id);
  // An empty list has no first entry, so the callers must expect a null result and then return an
  // empty asset.
  return found || list.empty() ? found : list[0];
}

}  // namespace

Asset<Sprite> SenderLook::Flag(UniqueId id) {
  const auto flag = FindOrFirst(App::Flags(), id);
  return flag ? flag->Sprite() : Asset<Sprite>();
}

Asset<Sprite> SenderLook::Rank(UniqueId id) {
  const auto rank = FindOrFirst(App::Ranks(), id);
  return rank ? rank->Sprite() : Asset<Sprite>();
}

int SenderLook::RankNumber(UniqueId id) {
  const auto rank = App::Ranks().Get(id);
  if (!rank) return 0;
  const std::string path = rank->Sprite().Path();
  // Digits in the names of folders must not count. Without a slash, rfind returns npos, and adding
  // 1 wraps it to 0, which keeps the whole path.
  const size_t name = path.rfind('/') + 1;
  return ParseNumber<int>(Utils::GetNumberContent(path.substr(name))).value_or(0);
}

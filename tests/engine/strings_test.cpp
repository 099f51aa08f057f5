/*
 * Checks that ToUpper raises Cyrillic and accented letters in UTF-8 text.
 */
#include "engine/base/strings.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Strings, CapitalsReachBeyondEnglishAndLeaveTheRestAlone) {
  EXPECT_EQ(ToUpper("Ёж, ёлка и яр"), "ЁЖ, ЁЛКА И ЯР");
  // Signs without capitals stay, and so does \xD0, a lead byte with nothing after it.
  EXPECT_EQ(ToUpper("café 6÷2 坦克 \xD0"), "CAFÉ 6÷2 坦克 \xD0");
}

}  // namespace
}  // namespace engine

/*
 * Checks how text from players is cleaned, judged as a name and compared with other names.
 * CleanText keeps line breaks and spacing, CleanName goes on to make one trimmed line of it, and
 * FaultOf judges the raw text, so it can report what cleaning would remove. The last test covers
 * how Format sets such a name into a sentence.
 */
#include "core/text/player_texts.h"

#include <gtest/gtest.h>

#include "core/text/format.h"

namespace {

using namespace Utils;
using enum NameFault;

std::string Repeated(std::string_view text, int count) {
  std::string all;
  for (int i = 0; i < count; ++i) all += text;
  return all;
}

// Each is as it was, for others to read and as a name.
TEST(PlayerTexts, NamesInAllScriptsAreTaken) {
  // Cleaning can't go by the code point alone: the joiners in the Persian name and in the emoji,
  // and the several marks on one Burmese letter, belong to the writing and stay.
  for (const char* name : {"Veteran 2",
                           "Жанна",
                           "李小龙先生",
                           "عبد الله",
                           "พิมพ์ชนก",
                           "น้ำตาล",
                           "Nguyễn Thế Vỹ",
                           "김철수",
                           "ქეთევან",
                           "שָׁלוֹם",
                           "प्रिया",
                           "ज़ुम्बा",
                           "ශ්‍රී ලංකා",
                           "မြို့တော်",
                           "སྒྲུབ་ཆེན",
                           "می‌خواهم",
                           "ᾠδή",
                           "葛󠄀城さん",
                           "❤️ love ❤️",
                           "👩🏽‍🚀👨‍👩‍👧",
                           "xX_Ram_Xx",
                           "O'Neill-Šarić"}) {
    EXPECT_EQ(CleanText(name), name);
    EXPECT_EQ(CleanName(name), name);
    EXPECT_EQ(FaultOf(name), None) << name;
  }
}

TEST(PlayerTexts, WhatDeceivesOrDisturbsIsLeftOut) {
  // Unseen is reported before length: a text of nothing but unseen characters is named "?" and
  // counts as Unseen, not TooShort. Length is taken after trimming, so " ab " is too short, and a
  // name that is too long isn't cut. Of the twelve accents on Z, one merges into Ź and one more
  // stays. A broken byte becomes U+FFFD and is no fault.
  const struct {
    std::string text, cleaned, name;
    NameFault fault;
  } cases[] = {
      {"Veteran\u200B 2", "Veteran 2", "Veteran 2", Unseen},
      {"Vete\u200Dran\u00AD 2\uFE0F", "Veteran 2", "Veteran 2", Unseen},
      {"\u200B\u2060\uFEFF\u3164", "", "?", Unseen},
      {"\u2800\u2800\u2800\u2800", "", "?", Unseen},
      {"Bob\U0001D159", "Bob", "Bob", Unseen},
      {"\u202Efedcba Boss\u202C", "fedcba Boss", "fedcba Boss", Unseen},
      {"\u2067Ann\u2069\u200F", "Ann", "Ann", Unseen},
      {"Bell\x07\x1B[31m", "Bell[31m", "Bell[31m", Unseen},
      {"two\r\nlines\tand\u2028more", "two\nlines and\nmore", "two lines and more", Unseen},
      {"Z" + Repeated("\u0301", 12) + "oe", "Ź\u0301oe", "Ź\u0301oe", Crowded},
      {"กิ" + Repeated("ิ", 9) + "น", "กิิน", "กิิน", Crowded},
      {"A\u0E34\u0E47\u0E48\u0E4Cnn", "A\u0E34\u0E47nn", "A\u0E34\u0E47nn", Crowded},
      {"\u0301 \u0301Ann", " Ann", "Ann", Crowded},
      {"  Iron \u00A0 Fox\u3000", "  Iron \u00A0 Fox\u3000", "Iron Fox", None},
      {"李\u200B", "李", "李", Unseen},
      {" ab ", " ab ", "ab", TooShort},
      {"", "", "", TooShort},
      {std::string(33, 'x'), std::string(33, 'x'), std::string(33, 'x'), TooLong},
      {"Ann\xFF", "Ann\uFFFD", "Ann\uFFFD", None},
  };
  for (const auto& [text, cleaned, name, fault] : cases) {
    EXPECT_EQ(CleanText(text), cleaned);
    EXPECT_EQ(CleanName(text), name);
    EXPECT_EQ(FaultOf(text), fault) << text;
    EXPECT_EQ(CleanText(cleaned), cleaned) << "It is clean already";
  }
}

TEST(PlayerTexts, NamesThatReadAlikeAreKnown) {
  // Letters match by look, across scripts and case, yet case can't simply be folded first: Lan
  // would become lan, which reads as Ian, and those two must differ.
  const struct {
    const char *one, *other;
    bool alike;
  } cases[] = {
      {"Veteran 2", "VETERAN 2", true},
      {"Veteran 2", "Veter\u200Ban  2", true},
      {"Veteran 2", "Vеtеrаn 2", true},  // Cyrillic letters.
      {"Bob", "Воb", true},
      {"Sledge", "Ｓｌｅｄｇｅ", true},
      {"Veteran", "VΕΤΕRΑΝ", true},  // Greek capitals.
      {"SaltMiner", "SАLТМINЕR", true},
      {"Bob", "ВОВ", true},
      {"Вова", "BOBA", true},
      {"Veteran", "ᴠᴇᴛᴇʀᴀɴ", true},
      {"Illya", "lllya", true},
      {"Жанна", "жаннА", true},
      {"Veteran 2", "Veteran 3", false},
      {"Ian", "Lan", false},
      {"Жанна", "Жанно", false},
      {"Rookie10001", "Rookie10010", false},
      {"李小龙先生", "李小明先生", false},
  };
  for (const auto& [one, other, alike] : cases) {
    EXPECT_EQ(ReadAlike(one, other), alike) << one << " " << other;
    // The answer must not depend on the order of the names.
    EXPECT_EQ(ReadAlike(other, one), alike) << one << " " << other;
  }
}

TEST(PlayerTexts, ANameThatRunsToTheLeftTurnsNothingAroundIt) {
  // A right-to-left name is wrapped in U+2068 and U+2069, which isolate its direction from the
  // words around it; the left-to-right names get no marks.
  EXPECT_EQ(Format("{0} has joined {1}", "عبد الله", "Iron Orchard"),
            "\u2068عبد الله\u2069 has joined Iron Orchard");
  EXPECT_EQ(Format("{0}: {1:N0}", "Жанна", 5), "Жанна: 5");
}

}  // namespace

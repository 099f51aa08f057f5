/*
 * Checks a list that is also searched by id and holds each id once. Its elements have an id field
 * or are shared pointers to objects that give their id by a method. A long random run compares it
 * step by step with a plain vector; later tests cover refusals, JSON and the helpers that search
 * ordinary vectors.
 */
#include "core/types/uniquely_identified_list.h"

#include "engine/math/random.h"
#include "support/engine/world_test.h"

namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

// Pads the number to 32 digits, a form Parse reads without dashes, so different numbers give
// different ids.
UniqueId Id(int number) { return UniqueId::Parse(fmt::format("{:032}", number)); }

// The leading :: is needed because the field has the same name as its type.
struct Level {
  ::UniqueId UniqueId;
  int cost = 0;
  FIELDS(UniqueId, cost)
};

struct Tank : IUniquelyIdentified {
  explicit Tank(int number) : number(number) {}
  ::UniqueId UniqueId() const override { return Id(number); }
  int number;
};

TEST(UniquelyIdentifiedList, FindsEveryIdThroughAnyMixOfChanges) {
  Random random(1);
  UniquelyIdentifiedList<Level> list;
  std::vector<int> expected;
  for (int step = 0; step < 1500; ++step) {
    // at may equal the count, which Insert takes as appending but Set can't use, hence the check
    // below.
    const int number = random.Range(1, 40), at = random.Range(0, list.Count() + 1);
    if (step % 300 == 0) {
      list.Clear();
      expected.clear();
    } else if (std::erase(expected, number)) {
      // The number was present, so this step removes it; in the branches below it is absent and
      // can't be a duplicate.
      ASSERT_TRUE(list.Remove(Id(number)));
    } else if (step % 5 == 0 && at < list.Count()) {
      list.Set(at, {Id(number)});
      expected[at] = number;
    } else {
      list.Insert(at, {Id(number)});
      expected.insert(expected.begin() + at, number);
    }
    // Absent ids are looked up too, so one left behind by Set, Remove or Clear shows at once.
    for (int n = 1; n < 40; ++n) {
      const auto found = std::ranges::find(expected, n);
      ASSERT_EQ(list.IndexOf(Id(n)), found == expected.end() ? -1 : found - expected.begin());
    }
    for (int i = 0; i < list.Count(); ++i) ASSERT_EQ(list[i].UniqueId, Id(expected[i]));
  }
}

TEST(UniquelyIdentifiedList, RefusesADuplicateAndChangesNothing) {
  for (const int count : {3, 30}) {
    UniquelyIdentifiedList<std::shared_ptr<Tank>> tanks;
    for (int i = 1; i <= count; ++i) tanks.Add(std::make_shared<Tank>(i));
    const auto twin = std::make_shared<Tank>(2);

    EXPECT_THAT([&] { tanks.Add(twin); },
                ThrowsMessage<ArgumentError>(HasSubstr("Duplicated key: " + Id(2).ToString())));
    EXPECT_THROW(tanks.Set(0, twin), ArgumentError);
    EXPECT_THROW(tanks.Insert(-1, std::make_shared<Tank>(99)), RangeError);
    EXPECT_EQ(tanks.Count(), count);
    EXPECT_EQ(tanks[Id(1)]->number, 1);
    // twin was refused, yet it counts as contained because its id is there.
    EXPECT_TRUE(tanks.Contains(twin));
    EXPECT_EQ(tanks.Get(Id(99)), nullptr);
    EXPECT_EQ(tanks.Get(std::nullopt), nullptr);
    EXPECT_THROW(tanks[Id(99)], KeyNotFoundError);
  }
}

TEST(UniquelyIdentifiedList, IsStoredAsAList) {
  Json stored = WriteJson(UniquelyIdentifiedList<Level>{{Id(1), 10}, {Id(2), 20}});
  EXPECT_EQ(FromJson<UniquelyIdentifiedList<Level>>(stored).value()[Id(2)].cost, 20);
  stored.Add(stored[0]);
  EXPECT_THAT(FromJson<UniquelyIdentifiedList<Level>>(stored).error(), HasSubstr("Duplicated key"));
}

TEST(UniquelyIdentifiedExtensions, TellFirstFromSingle) {
  using namespace UniquelyIdentifiedExtensions;
  const std::vector<Level> levels{{Id(1), 10}, {Id(1), 11}, {Id(2), 20}};
  EXPECT_EQ(First(levels, Id(1)).cost, 10);
  EXPECT_EQ(Single(levels, Id(2)).cost, 20);
  // Two matches give the default here, while Single throws for them.
  EXPECT_EQ(SingleOrDefault(levels, Id(1), {.cost = -1}).cost, -1);
  EXPECT_EQ(FirstOrDefault(levels, Id(3), {.cost = -1}).cost, -1);
  EXPECT_THROW(Single(levels, Id(1)), InvalidOperationError);
  EXPECT_THROW(First(levels, Id(3)), InvalidOperationError);
  EXPECT_THROW(ToUniquelyIdentifiedList(levels), ArgumentError);
}

}  // namespace

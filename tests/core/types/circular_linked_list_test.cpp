/*
 * Builds rings of integers and checks them after changes, then checks what a ring refuses.
 * ExpectRing compares the values in both directions and walks the nodes once around to test their
 * links.
 */
#include "core/types/circular_linked_list.h"

#include "support/engine/world_test.h"

namespace {

using Ring = CircularLinkedList<int>;

void ExpectRing(Ring& ring, const std::vector<int>& values) {
  ASSERT_EQ(std::vector(ring.begin(), ring.end()), values);
  ASSERT_EQ(std::vector(ring.rbegin(), ring.rend()), std::vector(values.rbegin(), values.rend()));
  const Ring::Node* node = ring.Head();
  for (const int value : values) {
    EXPECT_EQ(node->Value, value);
    EXPECT_EQ(node->Next()->Previous(), node);
    node = node->Next();
  }
  // After one step for each value the walk is back at the head; in an empty ring both are null.
  EXPECT_EQ(node, ring.Head());
  EXPECT_EQ(node ? node->Previous() : nullptr, ring.Tail());
}

TEST(CircularLinkedList, StaysClosedThroughEveryChange) {
  Ring ring;
  ring.AddFirst(2);
  ExpectRing(ring, {2});
  ring.AddAfter(ring.AddLast(2), 3);
  ring.AddBefore(2, 1);
  ring.AddAfter(1, 4);
  ExpectRing(ring, {1, 4, 2, 2, 3});
  // The value comes out of a node that this call removes, so it must stay readable until both 2s
  // are gone, leaving 1, 4, 3.
  ring.RemoveAll(ring[2].Value);
  ring.RemoveHead();
  ExpectRing(ring, {4, 3});
  ring.RemoveTail();
  EXPECT_TRUE(ring.Remove(4));
  EXPECT_FALSE(ring.RemoveHead() || ring.RemoveTail() || ring.Contains(4));
  ExpectRing(ring, {});
}

TEST(CircularLinkedList, RefusesWhatIsNotItsOwn) {
  Ring ring(std::array{1, 2}), other(std::array{1});
  std::array<int, 3> array{};
  // The foreign node holds 1, a value that ring also has: the node's owner counts, not its value.
  EXPECT_THROW(ring.AddAfter(other[0], 5), InvalidOperationError);
  EXPECT_THROW(ring.AddAfter(7, 5), ArgumentError);
  EXPECT_THROW(ring[2], RangeError);
  EXPECT_THROW(ring.CopyTo(array, 2), RangeError);
  ring.CopyTo(array, 1);
  EXPECT_THAT(array, testing::ElementsAre(0, 1, 2));
}

}  // namespace

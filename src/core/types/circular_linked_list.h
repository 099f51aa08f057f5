/*
 * Keeps values in a std::list, which owns the nodes and fixes which is head and which is tail, and
 * lays raw links over it that close the ring. Every insertion goes through Insert and every single
 * removal through Erase, which keep the list order and the links in step. Iteration and searches
 * walk the list and so come to an end; only a walk along the node links goes round.
 */
#pragma once

#include <functional>
#include <list>
#include <span>

#include "core/fwd.h"
#include "engine/base/error.h"

// A ring: the head follows the tail, so a walk along `Next` never ends. A node stays where it is
// until it is removed.
template <class T, class Equal = std::equal_to<T>>
class CircularLinkedList {
 public:
  class Node {
   public:
    explicit Node(T value) : Value(std::move(value)) {}

    T Value;
    Node* Next() const { return _next; }
    Node* Previous() const { return _previous; }

   private:
    friend CircularLinkedList;
    // A lone node is its own neighbour, so the links are not null even in a ring of one.
    Node *_next = this, *_previous = this;
  };

  explicit CircularLinkedList(Equal equal = {}) : _equal(std::move(equal)) {}
  explicit CircularLinkedList(std::span<const T> items, Equal equal = {})
      : _equal(std::move(equal)) {
    for (const T& item : items) AddLast(item);
  }
  // Moving a std::list hands over its nodes without relocating them, so the raw links stay valid.
  // Declaring the moves also rules out the implicit copy, whose nodes would point into the source
  // ring.
  CircularLinkedList(CircularLinkedList&&) = default;
  CircularLinkedList& operator=(CircularLinkedList&&) = default;

  int Count() const { return static_cast<int>(_nodes.size()); }
  // Null in an empty ring.
  Node* Head() { return _nodes.empty() ? nullptr : &_nodes.front(); }
  Node* Tail() { return _nodes.empty() ? nullptr : &_nodes.back(); }
  Node& operator[](int index) {
    if (index < 0 || index >= Count())
      throw RangeError(fmt::format("The ring has no node {}", index), "index");
    // Walks from the head, so the cost grows with the index.
    return *std::next(_nodes.begin(), index);
  }

  // Each value once, from the head forward or from the tail backward.
  auto begin() const { return Cursor(_nodes.begin()); }
  auto end() const { return Cursor(_nodes.end()); }
  auto rbegin() const { return Cursor(_nodes.rbegin()); }
  auto rend() const { return Cursor(_nodes.rend()); }

  void CopyTo(std::span<T> array, int arrayIndex) const {
    // With 3 nodes and an array of 5, index 2 just fits and index 3 throws before anything is
    // written.
    if (arrayIndex < 0 || std::ssize(array) - arrayIndex < Count())
      throw RangeError("The array has no room for the ring", "arrayIndex");
    for (const T& value : *this) array[arrayIndex++] = value;
  }

  // The first from the head with an equal value, or null.
  Node* Find(const T& item) {
    const Place place = PlaceOf(item);
    return place == _nodes.end() ? nullptr : &*place;
  }
  bool Contains(const T& item) { return Find(item) != nullptr; }

  Node& AddFirst(T item) { return Insert(_nodes.begin(), std::move(item)); }
  Node& AddLast(T item) { return Insert(_nodes.end(), std::move(item)); }
  Node& AddBefore(const Node& node, T item) { return Insert(PlaceOf(node), std::move(item)); }
  Node& AddAfter(const Node& node, T item) {
    // After the tail this is the list's end, so the new node becomes the tail; likewise AddBefore
    // on the head makes a new head.
    return Insert(std::next(PlaceOf(node)), std::move(item));
  }
  Node& AddBefore(const T& existingItem, T item) {
    return AddBefore(Existing(existingItem), std::move(item));
  }
  Node& AddAfter(const T& existingItem, T item) {
    return AddAfter(Existing(existingItem), std::move(item));
  }

  // False when there was nothing to remove.
  bool Remove(const T& item) { return Erase(PlaceOf(item)); }
  bool RemoveHead() { return Erase(_nodes.begin()); }
  // The test for empty must come first, as an empty list has nothing before its end. RemoveHead
  // needs none: there the beginning is the end, which Erase turns down.
  bool RemoveTail() { return !_nodes.empty() && Erase(std::prev(_nodes.end())); }
  // By value, because a reference to a value inside the ring would dangle once its node is erased.
  void RemoveAll(T item) {
    while (Remove(item)) {
    }
  }
  void Clear() { _nodes.clear(); }

 private:
  using Place = std::list<Node>::iterator;

  template <class At>
  struct Cursor {
    using value_type = T;
    using difference_type = ptrdiff_t;

    const T& operator*() const { return at->Value; }
    Cursor& operator++() { return ++at, *this; }
    Cursor operator++(int) { return {at++}; }
    bool operator==(const Cursor&) const = default;

    At at;
  };

  Place PlaceOf(const T& item) {
    return std::ranges::find_if(_nodes, [&](const Node& node) { return _equal(node.Value, item); });
  }
  Place PlaceOf(const Node& node) {
    // Compares addresses, not values, so a node of another ring is refused even if its value is
    // equal. This makes insertion next to a known node a linear search.
    const Place place =
        std::ranges::find_if(_nodes, [&](const Node& own) { return &own == &node; });
    if (place == _nodes.end()) throw InvalidOperationError("Node doesn't belongs to this list");
    return place;
  }
  Node& Existing(const T& item) {
    if (Node* node = Find(item)) return *node;
    throw ArgumentError("existingItem doesn't exist in the list", "existingItem");
  }

  Node& Insert(Place before, T item) {
    // Found before the new node enters the list. Past the tail the ring goes on at the head; in an
    // empty ring this is null and the node stays linked to itself.
    Node* const next = before == _nodes.end() ? Head() : &*before;
    Node& node = *_nodes.emplace(before, std::move(item));
    if (next) {
      // Must precede the next link, which overwrites `next->_previous`. Adding C at the end of A,
      // B links B to C, then C to A.
      Link(*next->_previous, node);
      Link(node, *next);
    }
    return node;
  }
  bool Erase(Place place) {
    if (place == _nodes.end()) return false;
    // Comes before the erase, which destroys the links it reads. Removing B from A, B links A to
    // itself.
    Link(*place->_previous, *place->_next);
    _nodes.erase(place);
    return true;
  }
  static void Link(Node& first, Node& second) {
    first._next = &second;
    second._previous = &first;
  }

  std::list<Node> _nodes;
  Equal _equal;
};

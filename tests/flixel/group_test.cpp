// Groups whose members come and go, and groups of sprites that move as one.
#include "flixel/Game.h"

// Of the address sanitizer, whose header not every compiler brings.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*));

namespace flixel {
namespace {

class Member : public FlxBasic {
 public:
  void construct(char letter, const Function& onUpdate = {}) {
    this->letter = letter;
    this->onUpdate = onUpdate;
  }
  char letter = 0;
  Function onUpdate;
  void update(double) override;
  void draw() override;
};

std::string turns;  // who was updated or drawn

void Member::update(double) {
  // The letter is noted before the callback, so a member that removes itself or throws still shows
  // in the turns.
  turns += letter;
  if (onUpdate) onUpdate();
}
void Member::draw() { turns += letter; }

struct GroupTest : testing::Test {
  Ref<FlxTypedGroup> group = make<FlxTypedGroup>();
  Ref<Member> a = make<Member>('a'), b = make<Member>('b'), c = make<Member>('c'), d = make<Member>('d');

  std::string update() {
    turns.clear();
    group->update(0);
    return turns;
  }
  std::string members() {
    std::string all;
    for (Ref<FlxBasic> member : group->members) all += member ? member.as<Member>()->letter : '-';
    return all;
  }
};

TEST_F(GroupTest, EverybodyGetsATurnWhoeverLeaves) {
  for (auto& member : {a, b, c, d}) group->add(member);
  b->onUpdate = [&] { group->remove(b, true); };
  EXPECT_EQ(update(), "abcd") << "c moved up into the place of b";
  a->onUpdate = [&] { group->members.removeAt(0); };
  EXPECT_EQ(update(), "acd") << "straight from the list";
  // a comes in ahead of the running member and pushes c along: c must not get a second turn, and a
  // waits for the next update.
  c->onUpdate = [&] { group->insert(0, a); };
  a->onUpdate = nullptr;
  EXPECT_EQ(update(), "cd");
  // c inserts a once more here, which does nothing as a is a member already. Then the list is
  // emptied under the running loop.
  d->onUpdate = [&] { group->clear(); };
  EXPECT_EQ(update(), "acd");
  EXPECT_EQ(members(), "");
  group->add(a);
  a->onUpdate = [&] { group->destroy(); };
  EXPECT_EQ(update(), "a");
}

TEST_F(GroupTest, DrawsMembersThatExistAndAreVisible) {
  for (auto& member : {a, b, c, d}) group->add(member);
  a->visible = false;
  b->exists = false;
  c->active = false;
  turns.clear();
  group->draw();
  EXPECT_EQ(turns, "cd");
}

TEST_F(GroupTest, OneThatFailsLeavesTheOthersTheirTurn) {
  for (auto& member : {a, b, c}) group->add(member);
  b->onUpdate = [] { throwError("oh"); };
  EXPECT_EQ(update(), "abc");
  EXPECT_EQ(update(), "abc");
}

// Scripts write to the list itself.
TEST_F(GroupTest, OneInsideItselfOrWithoutEndIsHarmless) {
  // add refuses a group within itself, so the list is filled directly. The group holds itself
  // twice and also by way of other; a must still be reached, and just once.
  auto other = make<FlxTypedGroup>();
  for (const Ref<FlxBasic>& member : std::initializer_list<Ref<FlxBasic>>{group, group, other, a})
    group->members.push(member);
  other->members.push(group);
  EXPECT_EQ(update(), "a");
  group->draw();
  EXPECT_THROW(group->kill(), Thrown);
  group->destroy();

  // Each group is the sole member of the one before, 30000 deep. Plain recursion through them
  // could use up the stack, so update, draw and destroy must bound it, while add throws.
  auto outer = make<FlxTypedGroup>();
  Ref<FlxTypedGroup> inner = outer;
  for (int i = 0; i < 30000; ++i) {
    auto next = make<FlxTypedGroup>();
    inner->members.push(next);
    inner = next;
  }
  outer->update(0);
  outer->draw();
  EXPECT_THROW(make<FlxTypedGroup>()->add(outer), Thrown);
  outer->destroy();
}

TEST_F(GroupTest, SlotsStayEmptyUntilTheyAreFilled) {
  for (auto& member : {a, b, c}) group->add(member);
  group->add(b);
  EXPECT_EQ(members(), "abc") << "once is enough";
  EXPECT_THROW(group->add(group), Thrown) << "would be updated for ever";
  EXPECT_EQ(group->remove(b).get(), b.get());
  EXPECT_FALSE(group->remove(b));
  EXPECT_EQ(members(), "a-c");
  EXPECT_EQ(group->length, 3);
  group->add(d);
  EXPECT_EQ(members(), "adc");
  group->insert(1, b);
  EXPECT_EQ(members(), "abdc") << "in front of d";
  group->remove(d);
  // The list is "ab-c" plus d now. The comparison reads letters without a check, so sort must keep
  // the empty slot away from it and put it at the end.
  group->members.push(d);
  group->sort([](int order, Ref<Member> x, Ref<Member> y) { return x->letter < y->letter ? order : -order; });
  EXPECT_EQ(members(), "abcd-");
}

TEST_F(GroupTest, RecyclesTheDeadOrTakesTurns) {
  auto factory = [&] { return Ref<FlxBasic>(make<Member>('n')); };
  group->add(a);
  EXPECT_EQ(group->recycle(nullptr, factory)->getClass(), a->getClass());
  EXPECT_EQ(members(), "an");
  a->kill();
  EXPECT_EQ(group->recycle(nullptr, factory).get(), a.get());
  EXPECT_TRUE(a->exists);
  group->maxSize = 2;
  // At maxSize nothing is made: recycle goes round the list, from index 0 to 1 and back to 0,
  // though both members are alive.
  EXPECT_EQ(group->recycle().get(), a.get());
  EXPECT_EQ(group->recycle().get(), group->members[1].get());
  EXPECT_EQ(group->recycle().get(), a.get()) << "the oldest comes round again";
}

TEST_F(GroupTest, WhatWasDestroyedIsNotUsedAgain) {
  auto factory = [&] { return Ref<FlxBasic>(make<Member>('n')); };
  group->add(a);
  a->destroy();
  EXPECT_FALSE(group->getFirstAvailable());
  group->recycle(nullptr, factory);
  EXPECT_EQ(members(), "an");
  // The full group comes to a in its round. A destroyed member can't be revived, so a new one
  // takes its place.
  group->maxSize = 2;
  group->recycle(nullptr, factory);
  EXPECT_EQ(members(), "nn");
}

TEST(SpriteGroup, PassesOnWhatIsSetOnIt) {
  Ref<FlxSpriteGroup> outer = make<FlxSpriteGroup>(100, 0), inner = make<FlxSpriteGroup>(10, 10);
  Ref<FlxSprite> one = make<FlxSprite>(1, 2), two = make<FlxSprite>(40, 2);
  for (auto& sprite : {one, two}) {
    sprite->width = 20;
    sprite->alpha = 0.5;
    inner->add(sprite);
  }
  EXPECT_EQ(one->x, 11) << "places are the world's";
  // From 11, the left edge of one, to 50 + 20 = 70, the right edge of two.
  EXPECT_EQ(inner->width, 59);
  outer->add(inner);
  outer->x = 200;
  EXPECT_EQ(one->x, 211);
  outer->alpha = 0.5;
  EXPECT_EQ(one->alpha, 0.25) << "half of what it was";
  // From 0 no ratio of new to old alpha leads back, so the group has to remember each sprite's own
  // factor, also that of one added while it was invisible.
  outer->alpha = 0;
  Ref<FlxSprite> late = make<FlxSprite>();
  late->alpha = 0.5;
  inner->add(late);
  for (double alpha : {0.3, 1.0, 0.5}) outer->alpha = alpha;
  EXPECT_EQ(one->alpha, 0.25) << "also after it was invisible";
  EXPECT_EQ(late->alpha, 0.25);
  // Set under a group alpha of 0.5, this would mean a factor of 2.
  late->alpha = 1;
  for (double alpha : {1.0, 0.5}) outer->alpha = alpha;
  EXPECT_EQ(late->alpha, 0.5) << "its factor never exceeds 1";
  inner->remove(late, true);
  // Written to the point, not through a setter of the group, so the point itself has to pass it
  // on; y was not written and stays 1.
  outer->scale->x = 3;
  outer->scrollFactor->set(0, 0);
  outer->color = 0x00ff00;
  EXPECT_EQ(two->scale->x, 3);
  EXPECT_EQ(two->scale->y, 1);
  EXPECT_EQ(two->scrollFactor->x, 0);
  EXPECT_EQ(two->color, 0x00ff00);
  EXPECT_EQ(outer->remove(inner, true)->x, 10);
  EXPECT_EQ(one->x, 11) << "as before it joined";
  EXPECT_EQ(outer->width, 0);

  // The point outlives its group here, so a change to it must no longer reach the sprites.
  Ref<FlxBasePoint> kept = inner->scale;
  inner = nullptr;
  Heap::endFrame();
  kept->set(5, 5);  // the group is gone
  EXPECT_EQ(one->scale->x, 3);
}

int allocations = 0;

TEST_F(GameTest, AnUpdateOfManySpritesAllocatesNothing) {
  Ref<FlxState> state = make<FlxState>();
  start(state);
  for (int i = 0; i < 10000; ++i) {
    Ref<FlxSprite> sprite = make<FlxSprite>(i % 600, i % 300);
    sprite->makeGraphic(4, 4);
    sprite->velocity->set(5, -5);
    sprite->animation->add("idle", {0, 0}, 24);
    sprite->animation->play("idle");
    state->add(sprite);
  }
  // Two frames first, so that buffers and caches have grown to their size before the count.
  frame();
  frame();
  // The hooks take plain functions, which can't capture, so the flag is static. It restricts the
  // count to the update and draw below, without what the test itself allocates.
  static bool counting = false;
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { allocations += counting; },
                                            [](const volatile void*) {});
  counting = true;
  game->update();
  game->draw();
  counting = false;
  EXPECT_EQ(allocations, 0);
}

}  // namespace
}  // namespace flixel

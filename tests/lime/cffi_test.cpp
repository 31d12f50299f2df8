/*
 * Compiles a small C library with the system's compiler, loads functions from it by name, and
 * checks how values pass in and out and that failed loads give null.
 */
#include "lime/system/CFFI.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "Shell.h"
#include "runtime/Files.h"

using lime::system::CFFI;

namespace {

TEST(CFFI, CallsPlainCFunctions) {
  World::Lock lock;
  std::string folder = testing::TempDir() + "cffi/";
  ASSERT_TRUE(files::write(folder + "sum.c", R"(
    struct Plain { int kind; double number; const char* text; };
    struct Plain vantor_add(const struct Plain* a, int count) {
      return (struct Plain){3, a[0].number + a[1].number + count, 0};
    }
    struct Plain vantor_echo(const struct Plain* a, int count) { return a[0]; })"));
  ASSERT_EQ(std::system(("cd " + shellWord(folder) + " && cc -shared -fPIC -o sum.ndll sum.c").c_str()), 0);
  Function add = CFFI::load(folder + "sum.ndll", "add", 2);
  // The C side adds the count it is given, here the declared 2: 1 + 2.5 + 2 = 5.5. With one
  // argument the second is passed as null and counts 0: 1 + 0 + 2 = 3.
  EXPECT_EQ(add(1, 2.5).toFloat(), 5.5);
  EXPECT_EQ(add(1).toFloat(), 3) << "what is missing is null";
  EXPECT_EQ(CFFI::load(folder + "sum.ndll", "echo", 1)("héllo"), "héllo");
  EXPECT_FALSE(CFFI::load(folder + "sum.ndll", "other", 1));
  EXPECT_FALSE(CFFI::load(folder + "sum.c", "add", 2));
  EXPECT_FALSE(CFFI::load("libc.so.6", "add", 2));
}

}  // namespace

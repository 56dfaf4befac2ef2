/*
 * Looks up, reads and writes files in a temporary folder and keeps small settings in it. The
 * fixture sets up a writable folder, a package and a list of search paths, in which relative
 * entries lie inside the package and earlier ones win. Lookups are remembered, hits and misses
 * alike, until the list changes or they are forgotten. The settings lie in defaults.json in the
 * writable folder, which two tests damage or lock on purpose.
 */
#include "engine/Files.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <thread>

namespace fs = std::filesystem;

class FilesTest : public EngineTest
{
protected:
    FilesTest()
    {
        Files::setWritablePath(root + "writable");
        Files::setPackagePath(root + "package");
        Files::setSearchPaths({root + "downloads", "absent", "art", "art/sound"});
    }

    const TestFolder folder;
    // Refers into folder and therefore has to be declared after it.
    const std::string& root = folder.path;
};

TEST_F(FilesTest, FirstFolderOfTheListWins)
{
    folder.put("package/art/hen.png", "packaged");
    folder.put("package/art/sound/hen.mp3", "cluck");
    folder.put("downloads/hen.png", "downloaded");
    fs::create_directories(root + "downloads/hen.mp3"); // a folder is no file

    EXPECT_EQ(Files::read("hen.png"), "downloaded");
    EXPECT_EQ(Files::find("hen.mp3"), root + "package/art/sound/hen.mp3");
    EXPECT_EQ(Files::read("sound/hen.mp3"), "cluck");
    EXPECT_EQ(Files::read(Files::find("hen.mp3")), "cluck") << "a found place is a name as well";

    Files::setSearchPaths({"art"});
    EXPECT_EQ(Files::read("hen.png"), "packaged") << "an earlier hit outlived its list";
}

TEST_F(FilesTest, MissesLastUntilForgotten)
{
    EXPECT_FALSE(Files::exists("new.png"));
    folder.put("downloads/new.png", "x");
    EXPECT_FALSE(Files::exists("new.png"));
    Files::forgetLookups();
    EXPECT_TRUE(Files::exists("new.png"));
}

// Both files exist, so that ../secret seen from art, or hen.png with its slash cut off, would lead
// to a real file if such names were let through.
TEST_F(FilesTest, UnusableNamesAreNotFound)
{
    folder.put("package/secret", "x");
    folder.put("package/art/hen.png", "x");
    for (const char* name : {"", "..", "../secret", "sound/../../secret", "art", "no/such/file", "hen.png/"})
        EXPECT_EQ(Files::find(name), "") << name;
    EXPECT_EQ(Files::read(root + "package/nothing"), "");
}

TEST_F(FilesTest, WritingReplacesWhole)
{
    const std::string path = Files::writablePath() + "farm";
    // The length is given because the text has a zero byte inside and would otherwise end after
    // the a. Being far shorter than the 100,000 bytes before it, it would also show a rest of the
    // old content.
    const std::string bytes("a\0\r\n\xff", 5);
    EXPECT_TRUE(Files::write(path, std::string(100'000, 'x')));
    EXPECT_TRUE(Files::write(path, bytes));
    EXPECT_EQ(Files::read(path), bytes);

    EXPECT_FALSE(Files::write(Files::writablePath() + "no/folder", "x"));
    EXPECT_EQ(linesWith("no/folder"), 1);
    const fs::directory_iterator left(Files::writablePath());
    EXPECT_EQ(std::distance(begin(left), end(left)), 1) << "temporary files are left behind";
}

TEST_F(FilesTest, WritersOfOneFileLeaveOneOfTheirs)
{
    const std::string path = Files::writablePath() + "shared";
    std::vector<std::jthread> writers;
    for (char mark = 'a'; mark < 'e'; ++mark)
        writers.emplace_back([=] {
            for (int i = 0; i < 20; ++i)
                Files::write(path, std::string(5000, mark));
        });
    // Destroying the threads waits for them, so the reading below comes after the last write.
    // Whoever wrote last, the file must hold 5000 times one letter; an empty file is compared with
    // question marks and fails.
    writers.clear();
    const std::string content = Files::read(path);
    EXPECT_EQ(content, std::string(5000, content.empty() ? '?' : content[0]));
}

TEST_F(FilesTest, WhatHeMayNotReadIsNotTakenForBroken)
{
    Defaults::set("farm", "his");
    const std::string path = Files::writablePath() + "defaults.json";
    fs::permissions(path, fs::perms::none);
    // The folder is open to everyone, so a new file could be put in place of the locked one.
    // Setting has to fail at reading the old values, or they would be lost.
    fs::permissions(Files::writablePath(), fs::perms::all);
    const uid_t user = ::geteuid(), nobody = 65534;
    ASSERT_EQ(::seteuid(user == 0 ? nobody : user), 0); // root may read everything
    EXPECT_THROW(Defaults::set("farm", "new"), std::runtime_error);
    ASSERT_EQ(::seteuid(user), 0);
    fs::permissions(path, fs::perms::owner_all);
    EXPECT_EQ(Defaults::get("farm"), "his");
}

TEST_F(FilesTest, DefaultsSurvive)
{
    EXPECT_EQ(Defaults::get("link"), "");
    Defaults::set("link", "https://farm.example/농장");
    Defaults::set("other", "1");
    Defaults::remove("other");
    Defaults::remove("never set");
    EXPECT_EQ(Defaults::get("link"), "https://farm.example/농장");
    EXPECT_EQ(Defaults::get("other"), "");

    // Damages the main file behind the back of Defaults. The value then comes from the spare copy
    // with one line in the log, and setting works again afterwards.
    Files::write(Files::writablePath() + "defaults.json", "{broken");
    EXPECT_EQ(Defaults::get("link"), "https://farm.example/농장") << "from the spare copy";
    EXPECT_EQ(linesWith("defaults.json"), 1);
    Defaults::set("link", "again");
    EXPECT_EQ(Defaults::get("link"), "again");
}

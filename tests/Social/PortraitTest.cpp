/*
 * Tests PortraitMgr against a small web server in the same process, which offers good, damaged,
 * oversized, redirected and stalled pictures. getPortrait() answers at once with a file name, the
 * default one while a download is on its way; the download runs as an Errand, stores the picture
 * in the cache folder and raises Stage::g_refreshPortraitFlag. Tests therefore start requests,
 * wait with Errand::waitForAll() or eventually(), and then count files and requests. Stalled
 * requests hang on one shared future until the test, or at the latest the destructor, releases
 * them. The last tests need no server and check cleaning up, showing and shrinking.
 */
#include "Farm/Stage.h"
#include "Social/PortraitMgr.h"
#include "engine/Errand.h"
#include "engine/Picture.h"
#include "host/Playing.h"
#include "tests/DrawingTest.h"
#include "tests/TestFolder.h"

#include <httplib.h>

#include <future>

#include <utime.h>

namespace {

namespace fs = std::filesystem;
const std::string kDefault = PortraitMgr::kDefault;

/// Beside a web server that offers good and bad pictures.
class PortraitTest : public DrawingTest
{
protected:
    // The writable path is set first, as the pictures go below it. The flag is static and would
    // otherwise carry over from the test before. The default picture is 4 pixels wide, by which
    // later tests recognise it.
    PortraitTest() : DrawingTest({100, 100}, 1)
    {
        Files::setWritablePath(home.path);
        Stage::g_refreshPortraitFlag = false;
        Image(4, 4).savePng(home.path + kDefault);
        const std::string good = png(8, 8);
        // "broken" is the first 40 bytes of a valid picture, "long" a valid one with 3 MiB of
        // spaces behind it, and "wide" is valid too but 3000 pixels across.
        const std::map<std::string, std::string> files{{"good", good},
                                                       {"text", "{}"},
                                                       {"broken", good.substr(0, 40)},
                                                       {"long", good + std::string(3 << 20, ' ')},
                                                       {"wide", png(3000, 1)}};
        // The handler keeps its own copy of the bytes, because the map is gone when the
        // constructor ends. Requests for these five count in "asked"; those for the addresses
        // below do not.
        for (const auto& [name, bytes] : files)
            web.Get("/" + name,
                    [this, bytes](auto&, auto& reply) { ++asked, reply.set_content(bytes, "image/png"); });
        // Counts before it waits, so a test can tell how many requests have reached the server and
        // hang there.
        web.Get("/stalled", [this, good](auto&, auto& reply) {
            ++stalled;
            released.wait();
            reply.set_content(good, "image/png");
        });
        web.Get("/moved", [](auto&, auto& reply) { reply.set_redirect("/good"); });
        web.Get("/circle", [](auto&, auto& reply) { reply.set_redirect("/circle"); });
        web.Get("/to-file",
                [this](auto&, auto& reply) { reply.set_redirect("file://" + home.path + kDefault); });
        // Each stalled request occupies a thread. With 48 there are enough left to answer others
        // while 20 hang, so a delay can't come from the server.
        web.new_task_queue = [] { return new httplib::ThreadPool(48); };
        // Binding comes before the listening thread starts, because the free port that is picked
        // becomes part of the address.
        site = "http://127.0.0.1:" + std::to_string(web.bind_to_any_port("127.0.0.1")) + "/";
        listener = std::jthread([this] { web.listen_after_bind(); });
        eventually([this] { return web.is_running(); });
    }
    ~PortraitTest() override
    {
        // Replacing the promise abandons its shared state, which wakes handlers still in wait()
        // even if the test ended early. It has to happen before stop(), or the server's threads
        // would hang and the listener could not be joined.
        release = {};
        web.stop();
    }

    std::string png(int width, int height, Color color = {9, 9, 9, 255}) const
    {
        // Goes by way of a file in the home folder, not in the cache, so filesInCache() does not
        // count it.
        Image(width, height, color).savePng(home.path + "made.png");
        return Files::read(home.path + "made.png");
    }
    static bool eventually(const std::function<bool()>& isSo)
    {
        // Up to 3000 pauses of 5 ms, about 15 seconds. The condition is asked once more at the
        // end, so it must bear being called again.
        for (int tries = 0; tries < 3000 && !isSo(); ++tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return isSo();
    }
    long filesInCache() const { return std::distance(fs::directory_iterator(cache), {}); }

    TestFolder home;
    // Built from home.path, so it has to be declared after home; in the same way "released" has to
    // follow "release".
    const std::string cache = home.path + "portrait/";
    PortraitMgr& portraits = *PortraitMgr::instance();
    // Changed on the server's threads and read by the test, hence atomic.
    std::atomic<int> asked = 0, stalled = 0;
    std::promise<void> release;
    std::shared_future<void> released = release.get_future();
    httplib::Server web;
    std::string site;
    // Declared last and so destroyed first: the thread is joined while the server and what its
    // handlers use still exist.
    std::jthread listener;
};

TEST_F(PortraitTest, PackagedPicturesAreNamedByTheirNumber)
{
    // The number is filled up to four characters, the minus sign included: -1 gives -001. Letters
    // read as 0, but a number with more text behind it is refused.
    const std::pair<const char*, std::string> cases[] = {{"", kDefault},
                                                         {"img_7", "profile_0007_icon.png"},
                                                         {"img_abc", "profile_0000_icon.png"},
                                                         {"img_-1", "profile_-001_icon.png"},
                                                         {"img_1 http", kDefault}};
    for (const auto& [reference, name] : cases)
        EXPECT_EQ(portraits.getPortrait(reference), name) << reference;
    EXPECT_EQ(portraits.getPortrait(4711), kDefault);
}

TEST_F(PortraitTest, APictureIsFetchedOnceIntoAFolderOfTheOwner)
{
    // "img_" within a web address must not make it pass for a packaged picture.
    const std::string url = site + "good?img_1";
    EXPECT_EQ(portraits.getPortrait(url), kDefault);
    // Asked again while the first download may still be running; it must join that one, so "asked"
    // stays at 1.
    portraits.getPortrait(url);
    ASSERT_TRUE(Errand::waitForAll(20));
    const std::string file = portraits.getPortrait(url);
    EXPECT_EQ(file.size(), cache.size() + 40);
    EXPECT_EQ(Files::read(file), png(8, 8));
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(Stage::g_refreshPortraitFlag);
    EXPECT_EQ(fs::status(cache).permissions(), fs::perms::owner_all);

    // The redirect is followed to the same picture, yet it is stored under the address that was
    // asked for, which makes a second file.
    portraits.getPortrait(site + "moved");
    ASSERT_TRUE(Errand::waitForAll(20));
    EXPECT_EQ(filesInCache(), 2);
}

TEST_F(PortraitTest, WhatIsNoSmallPictureFromTheWebLeavesNothingAndIsTriedAgain)
{
    for (const char* name : {"missing", "text", "broken", "long", "wide", "circle", "to-file"})
        portraits.getPortrait(site + name);
    // Having "http" somewhere in it does not make a file address a web address.
    portraits.getPortrait("file://" + home.path + kDefault + "#http");
    EXPECT_EQ(portraits.getPortrait(home.path + kDefault), kDefault);
    ASSERT_TRUE(Errand::waitForAll(20));
    EXPECT_EQ(filesInCache(), 0);
    EXPECT_FALSE(Stage::g_refreshPortraitFlag);

    EXPECT_EQ(portraits.getPortrait(site + "broken"), kDefault);
    ASSERT_TRUE(Errand::waitForAll(20));
    // Four of the seven names have a counting handler: text, broken, long and wide. The second try
    // for "broken" makes five, so a failure is not remembered.
    EXPECT_EQ(asked, 5);
}

TEST_F(PortraitTest, StalledPicturesHoldUpNoOtherAndStillArrive)
{
    constexpr int kStalled = 20; // more than go at a time
    for (int i = 0; i < kStalled; ++i)
        portraits.getPortrait(site + "stalled?" + std::to_string(i));
    // The good picture must arrive while the twenty still hang. Their differing queries make them
    // separate downloads.
    EXPECT_TRUE(eventually([this] { return portraits.getPortrait(site + "good") != kDefault; }));
    release.set_value();
    ASSERT_TRUE(Errand::waitForAll(20));
    EXPECT_EQ(filesInCache(), kStalled + 1);
}

TEST_F(PortraitTest, TheBackgroundDropsOnlyThoseThatWait)
{
    constexpr int kAtATime = 6;
    for (int i = 0; i < kAtATime; ++i)
        portraits.getPortrait(site + "stalled?" + std::to_string(i));
    // Once six have reached the server, the places are taken and the next request has to queue.
    EXPECT_TRUE(eventually([this] { return stalled == kAtATime; }));
    portraits.getPortrait(site + "stalled?late");
    // Drops the queued "late" but leaves the six under way to finish, so six files are stored
    // after the release.
    portraits.uninit();
    release.set_value();
    ASSERT_TRUE(Errand::waitForAll(20));
    EXPECT_EQ(filesInCache(), kAtATime);
}

TEST_F(PortraitTest, FilesGoAfterTwoWeeks)
{
    for (const std::int64_t age : {1'209'600, 1'209'601}) {
        home.put("portrait/" + std::to_string(age), "x");
        // The time is set after the file is written, since writing would make it new again. What
        // is in the file does not matter to cleanUp().
        const utimbuf times{Clock::seconds() - age, Clock::seconds() - age};
        utime((cache + std::to_string(age)).c_str(), &times);
    }
    portraits.cleanUp();
    EXPECT_TRUE(fs::exists(cache + "1209600"));
    EXPECT_EQ(filesInCache(), 1);
}

TEST_F(PortraitTest, ARowThatIsUsedAgainKeepsItsLastFace)
{
    // The pictures differ in width, 4 for the default and then 5, 6 and 7, so the width tells
    // which one is shown.
    home.put("one", png(5, 5));
    home.put("two", png(6, 6));
    const auto row = inScene<Picture>(kDefault);
    // Shows the names one right after another with no frame between them, then gives the loading
    // time to end.
    const auto widthAfter = [&](std::initializer_list<std::string> names) {
        for (const std::string& name : names)
            portraits.show(row, name);
        host::playing::wait(0.2);
        return row->texture()->width();
    };
    // The default is asked for last, so "one", arriving later, must not replace it.
    EXPECT_EQ(widthAfter({home.path + "one", kDefault}), 4);
    EXPECT_EQ(widthAfter({home.path + "two", home.path + "one"}), 5);
    // There is no such packaged picture, so the row falls back on the default.
    EXPECT_EQ(widthAfter({"profile_9999_icon.png"}), 4);

    home.put("three", png(7, 7));
    const auto other = inScene<Picture>(kDefault);
    // Both pictures wait for "three" and the row then turns away. Its leaving must not cancel the
    // load for the other.
    portraits.show(other, home.path + "three");
    EXPECT_EQ(widthAfter({home.path + "three", kDefault}), 4);
    EXPECT_EQ(other->texture()->width(), 7) << "it has waited for the same file";
}

TEST_F(PortraitTest, OfATallPictureTheTopIsKept)
{
    // Blue with a red square of 200 by 200 at the top. A cut from the middle would be blue, and
    // squeezing the whole height would leave blue below.
    Image tall(200, 600, {0, 0, 255, 255});
    for (int y = 0; y < 200; ++y)
        for (int x = 0; x < 200; ++x)
            tall.set(x, y, {255, 0, 0, 255});
    portraits.init();
    tall.savePng(cache + "face_temp");
    // Takes the final name: the source is read from the same name with "_temp" behind it, and the
    // result is written without.
    portraits.shrinkImage(cache + "face");
    // The shrinking ends some time after the call, and the raised flag is the sign that the result
    // can be read.
    ASSERT_TRUE(host::playing::until([] { return Stage::g_refreshPortraitFlag.load(); }, 5));
    const Image small = Image::decode(Files::read(cache + "face"));
    ASSERT_TRUE(small.width == small.height && small.width > 0 && small.width < 200);
    // Looks near two opposite corners, a few pixels in from the edge where colours may blend. Red
    // at the bottom as well shows that nothing from below the square got in.
    EXPECT_GT(small.at(2, 2).r, 200);
    EXPECT_GT(small.at(small.width - 3, small.height - 6).r, 200);
}

} // namespace

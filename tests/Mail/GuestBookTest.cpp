// The guest book: its pages, its stickers, and its screens against the server.
#include "server/GuestBook.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Mail/GuestBookInputUI.h"
#include "Mail/GuestBookPage.h"
#include "Net/BackgroundTask.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

#include <filesystem>

namespace {

constexpr std::int64_t kMina = 201;

GuestBookMgr& book()
{
    return *GuestBookMgr::instance();
}

class GuestBookRulesTest : public EngineTest
{
protected:
    GuestBookRulesTest() { Files::setWritablePath(folder.path); }

    // Feeds a page of count ids that ends with newest, lowest id first: merge(1000, 100) gives 901
    // to 1000. As write_time is id / 2 in whole numbers, neighbours such as 998 and 999 share one
    // time.
    static void merge(int newest, int count)
    {
        Json::Value page(Json::arrayValue);
        for (int id = newest - count + 1; id <= newest; ++id)
            page.append(server::record({{"book_id", id}, {"write_time", id / 2}}));
        book().setGuestBookInfos(page);
    }

    TestFolder folder;
};

TEST_F(GuestBookRulesTest, PagesMergeUntilOneIsShortOrTheBookIsFull)
{
    DataMgr::instance()->setFactors(parsed("{}"));
    merge(1000, 100);
    // The same page again must add nothing: entries are told apart by book_id.
    merge(1000, 100);
    EXPECT_EQ(book().entries().size(), 100u);
    EXPECT_EQ(book().oldestBookId(), 901);
    EXPECT_FALSE(book().endReached());
    // Ids 481 to 900 come on top of the 100 held, 520 in all. The book stops at 500 and leaves out
    // the oldest 20, hence 501 as the oldest id.
    merge(900, 420);
    EXPECT_EQ(book().entries().size(), 500u);
    EXPECT_EQ(book().oldestBookId(), 501);
    EXPECT_TRUE(book().endReached());

    book().deleteGuestBookInfo(1000);
    // 998 and 999 tie at the time 499, and the higher id comes first.
    EXPECT_EQ(book().entries().front().book_id, 999);

    book().clear();
    // Only a boolean false in result drops a record: entry 1 goes, entry 2 with its 0 stays, and
    // entry 3 counts as read because of its read_time. Three records make a short page, so the end
    // is reached.
    book().setGuestBookInfos(parsed(R"([{"book_id": 1, "result": false}, {"book_id": 2, "result": 0},
                                        {"book_id": 3, "read_time": 5}])"));
    EXPECT_TRUE(book().endReached());
    EXPECT_EQ(book().entries().size(), 2u);
    EXPECT_EQ(book().getUnreadList(), std::vector<std::int64_t>{2});
}

TEST_F(GuestBookRulesTest, TheRoomsTabIsNewOnANeighboursFarmUntilItWasOpened)
{
    EnvMgr::instance()->homeUserId = kMina;
    EXPECT_FALSE(GuestBookMgr::isNewTap());
    DataMgr::instance()->setFactors(parsed(R"({"HOUSEING_OPEN_FLAG_KR": 1})"));
    EXPECT_TRUE(GuestBookMgr::isNewTap());
    EXPECT_TRUE(GuestBookMgr::isNewTap());
    EnvMgr::instance()->homeUserId = EnvMgr::kUncleId;
    EXPECT_FALSE(GuestBookMgr::isNewTap());
    EnvMgr::instance()->homeUserId = kMina;
    GuestBookMgr::saveNewTap();
    EXPECT_FALSE(GuestBookMgr::isNewTap());
}

TEST_F(GuestBookRulesTest, AStickerIsKeptInsideItsFolderOrNotAtAll)
{
    // The last two parts of the URL make the path, with the folder cut to ten characters:
    // versionabcdef becomes versionabc. Without a folder the first ten characters of the file name
    // serve, so sticker_sun.png goes to sticker_su. An empty folder or a .. in either part gives
    // no path.
    const std::pair<const char*, std::string> cases[] = {{"a/versionabcdef/s.png", "versionabc/s.png"},
                                                         {"a/v1/s.png", "v1/s.png"},
                                                         {"v1/s.png", "v1/s.png"},
                                                         {"sticker_sun.png", "sticker_su/sticker_sun.png"},
                                                         {"a/../option", ""},
                                                         {"a/v1/..", ""},
                                                         {"a//s.png", ""},
                                                         {"", ""}};
    for (const auto& [url, kept] : cases)
        EXPECT_EQ((GuestBookIconInfo{.img_cdn_url = url}.path()),
                  kept.empty() ? "" : folder.path + "guest_book/" + kept)
            << url;
}

class GuestBookTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        settle();
    }
    static void showPage()
    {
        const auto page = GuestBookPage::create({330, 170});
        page->setPosition(120, 70);
        Stage::g_stage->addChild(page);
    }
    // Asks downloadIcons again and again until it says it is done or the log tells of a failed
    // connection; the result says which.
    static bool download()
    {
        bool isDone = false;
        until("the end of the download",
              [&] { return (isDone = book().downloadIcons()) || linesWith("connect to CDN"); });
        return isDone;
    }
};

TEST_F(GuestBookTest, MissingStickersAreFetchedAndOnlyAFailingServerEndsTheLogin)
{
    EXPECT_TRUE(book().checkIconFiles());
    const std::string path = book().getGuestBookIconInfo(1)->path();
    std::filesystem::resize_file(path, 0);
    EXPECT_FALSE(book().checkIconFiles());
    // Neither a 404 nor a 503 ends the download when later replies are good: the sticker is there
    // in the end.
    server().spoilNext({.status = 404});
    server().spoilNext({.status = 503});
    EXPECT_TRUE(download());
    EXPECT_TRUE(book().checkIconFiles());

    std::filesystem::remove(path);
    // The limit is global, so it is lowered for the stalled reply and put back afterwards;
    // otherwise later downloads would inherit the 0.2 seconds.
    const double patience = std::exchange(g_mostStillSeconds, 0.2);
    server().spoilNext({.stalled = true});
    book().checkIconFiles();
    EXPECT_TRUE(download());
    g_mostStillSeconds = patience;
    // A stalled sticker is given up without ending the download as failed, and no half file may
    // stay behind.
    EXPECT_FALSE(std::filesystem::exists(path) || std::filesystem::exists(path + ".tmp"));

    book().setGuestBookIconInfo(parsed(R"([{"img_cdn_url": "/cdn/stickers/v1/none.png"}])"));
    book().checkIconFiles();
    EXPECT_FALSE(download());
}

TEST_F(GuestBookTest, PullingPastTheEndBringsTheNextPageAndScrollingReads)
{
    // 120 notes join the 3 the farm has: a first page of 100 and a second of 23, which is short
    // and so ends the book.
    server().use([](server::World& world) {
        for (int i = 0; i < 120; ++i)
            addNote(world.player(EnvMgr::instance()->userId),
                    {.guest = kMina, .message = "help_1", .sticker = 99, .writtenAt = world.now()});
    });
    restart();
    settle();
    ASSERT_EQ(book().entries().size(), 100u);
    showPage();
    // An icon may stand elsewhere on the screen, so only one in the same row as a message counts;
    // sticker 99 must show none.
    EXPECT_FALSE(shows("icon") && node("icon")->parent() == node("msg")->parent());
    EXPECT_EQ(book().getUnreadList().size(), 100u);
    // Row 99 is the last of the first page, and the pull that asks for more starts from there.
    shown<ItemListBase>()->scrollTo(99);
    play("drag 280 100 280 200 0.3\n settle");
    EXPECT_EQ(book().entries().size(), 123u);
    EXPECT_TRUE(book().endReached());
    EXPECT_NE(player()["guest_book"]["#123"]["read_time"], 0);
}

TEST_F(GuestBookTest, ADeletedNoteComesBackWhenTheServerRefusesAndItsWriterCanBeVisited)
{
    EXPECT_EQ(book().getNewCnt(), 2);
    showPage();
    picture("guest-book");
    expectFault("processGuestBookDelete failed");
    play("refuse guest_book_delete\n tap delete_btn\n tap yes\n settle\n tap ok");
    EXPECT_EQ(book().entries().size(), 3u);
    play("tap delete_btn\n tap yes\n settle");
    EXPECT_EQ(book().entries().size(), 2u);
    EXPECT_EQ(player()["guest_book"].size(), 2u);

    play("tap 250 200\n tap visit_btn\n settle");
    EXPECT_EQ(EnvMgr::instance()->homeUserId, kMina);
}

TEST_F(GuestBookTest, HostileNotesKeepToTheirPlace)
{
    showPage();
    for (const std::string& name : {std::string(5000, 'W'), std::string(), std::string("%s%n\n\n\n%d"),
                                    std::string("\xff\xc3(\xe2\x82"), std::string("مزرعة 농장 🐔")}) {
        Json::Value page;
        // Beside the name, the record holds a message that does not exist, an image path that
        // leads out of the folder, the smallest int as its sticker and the largest possible time.
        page.append(server::record({{"book_id", 1},
                                    {"guest_nickname", name},
                                    {"msg_id", name},
                                    {"guest_img_url", "../../option"},
                                    {"sticker_id", std::numeric_limits<int>::min()},
                                    {"write_time", std::numeric_limits<std::int64_t>::max()}}));
        // Each page holds book_id 1 again, so the former one must go first.
        book().clear();
        book().setGuestBookInfos(page);
        GuestBookPage::s_current->reload(false);
        wait(0.1);
        const Node* row = shown<GuestBookItem>();
        ASSERT_TRUE(row);
        for (const Ref<Node>& part : row->children()) {
            const auto* label = dynamic_cast<const Label*>(part.get());
            if (part->name() == "farmname") {
                EXPECT_LE(label->size().width, 141);
                EXPECT_LT(label->size().height, 26);
            } else if (part->name() == "msg") {
                // A msg_id without a text shows nothing rather than the raw id.
                EXPECT_EQ(label->text(), "");
            } else if (part->name() == "icon") {
                EXPECT_FALSE(part->isVisible());
            }
        }
    }
}

TEST_F(GuestBookTest, ANoteIsPutTogetherAndSentUnlessTheOwnerBlocksItsWriter)
{
    const std::int64_t me = EnvMgr::instance()->userId;
    Comm::instance()->getUserHome(kMina, false);
    Comm::instance()->guestBookGet(me, 0); // as the timer may
    play("settle\n wait 3");
    Comm::instance()->guestBookGet(kMina, 0);
    settle();
    // Two notes are Mina's; three would mean that the answer for his own book had filled hers.
    ASSERT_EQ(book().entries().size(), 2u);

    Stage::g_stage->presentOnTop(GuestBookInputUI::createFromUIFile());
    play("tap msg_sub_tab_btn2\n expect msg_sub_tab_btn4\n tap \"Thank you for your help!\"\n wait 0.5");
    picture("guest-book-message");
    play("tap icon_tab_btn\n tap icon_table_layer\n wait 0.5");
    picture("guest-book-sticker");
    play("tap send_btn\n settle");
    const GuestBookInfo note = book().entries().front();
    EXPECT_EQ(std::tuple(note.guest_id, note.msg_id, note.sticker_id), std::tuple(me, "help_2", 3));
    EXPECT_EQ(server().player(kMina)["guest_book"]["#3"]["sticker_id"], 3);

    server().use([&](server::World& world) {
        world.player(kMina).restore(
            parsed(R"({"contacts": {"blocks": [{"unblock_time": 99999999999, "user_id": )" +
                   std::to_string(me) + "}]}}"));
    });
    Stage::g_stage->presentOnTop(GuestBookInputUI::createFromUIFile());
    play("wait 0.5\n tap send_btn\n settle");
    EXPECT_TRUE(shows(STR::get("BLOCK_CANNOT_SEND_MESSAGE")));
    // Still three: the refused note is not added to the two old ones and the one just sent.
    EXPECT_EQ(book().entries().size(), 3u);
}

} // namespace
